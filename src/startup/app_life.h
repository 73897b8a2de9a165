#pragma once

namespace engine {
class Node;
}

namespace game {

class AppContextMessageReceiver;

// Starts the app, and starts it anew without ending the process. A part of AppContext.
class AppLife {
  public:
    // The object that outlives all scenes: it hears what the phone says, and shows where it is touched.
    static void CreateRootObject();
    static engine::Node* rootObject();
    static AppContextMessageReceiver* receiver();

    // Once in each start, by the loading page. False when the start must end here, of which the player has
    // been told.
    static bool StartupMainLogic();

    // Forgets the player, closes everything and begins with the first scene.
    static void RelaunchApp();
    static void ClearDataWhenReLanching();

  private:
    static bool Init();
};

}  // namespace game
