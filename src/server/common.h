#pragma once

namespace marchlit::server {
class State;
}

namespace server {

class Content;
class Mailbox;
class Members;
class People;
class Rivals;
class Words;
struct World;

// What the features of the server share. Each keeps its own part of the state.
struct Common {
    marchlit::server::State& state;
    const World& world;
    const Content& content;
    Members& members;      // who have a phone
    const Rivals& rivals;  // who have none
    const People& people;  // both
    Mailbox& mailbox;
    const Words& words;
};

}  // namespace server
