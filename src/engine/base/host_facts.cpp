/*
 * Asks the computer for its time zone, language, network and processor time, using ICU,
 * environment variables, sockets and system clocks. Each question has an answer for the case that
 * nothing is found, such as UTC or English. The watch repeats the network and time-zone questions
 * at their own intervals and writes the answers into the facts of the device it is given.
 */
#include "engine/base/host_facts.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unicode/locid.h>
#include <unicode/timezone.h>
#include <unistd.h>

#include <cstdlib>
#include <memory>

namespace engine {
namespace {

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string utf8;
    return text.toUTF8String(utf8);
}

// Naming the partner of a socket for datagrams fails where no way leads to him, and sends him nothing.
template <class Address>
bool HasWayTo(int family, const Address& address) {
    const int handle = socket(family, SOCK_DGRAM, 0);
    if (handle < 0) return false;
    const bool isFound = connect(handle, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
    close(handle);
    return isFound;
}

}  // namespace

std::string FindTimeZone() {
    const std::unique_ptr<icu::TimeZone> zone(icu::TimeZone::detectHostTimeZone());
    icu::UnicodeString name;
    // The pointer owns the zone that ICU made. A host zone that ICU doesn't know counts as UTC.
    return zone && *zone != icu::TimeZone::getUnknown() ? ToUtf8(zone->getID(name)) : "UTC";
}

// From codes such as "ja_JP.UTF-8". The plainest one, "C", speaks English.
std::string FindLanguage() {
    std::string code;
    // The first variable that is set and not empty wins, so LC_ALL overrules the others.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && code.empty()) code = value;
    if (code.empty() || code == "C" || code.starts_with("C.") || code == "POSIX") return "English";
    icu::Locale locale = icu::Locale::createCanonical(code.c_str());
    UErrorCode status = U_ZERO_ERROR;
    // Fills in the script that a code leaves out: "zh_TW" becomes Hant and "zh_CN" Hans, which the
    // choice between the two Chinese names needs.
    locale.addLikelySubtags(status);
    if (std::string_view(locale.getLanguage()) == "zh")
        return std::string_view(locale.getScript()) == "Hant" ? "Chinese_Hant" : "Chinese_Hans";
    icu::UnicodeString name;
    // Asked for in English whatever the player's own language is: "ja_JP.UTF-8" gives "Japanese".
    return ToUtf8(locale.getDisplayLanguage(icu::Locale::getEnglish(), name));
}

// To addresses that are kept for examples.
Reachability FindReachability() {
    sockaddr_in v4{};
    v4.sin_family = AF_INET;
    v4.sin_port = htons(9);
    inet_pton(AF_INET, "192.0.2.1", &v4.sin_addr);
    sockaddr_in6 v6{};
    v6.sin6_family = AF_INET6;
    v6.sin6_port = htons(9);
    inet_pton(AF_INET6, "2001:db8::1", &v6.sin6_addr);
    // One way is enough, so IPv6 is tried only when IPv4 has none.
    const bool isThere = HasWayTo(AF_INET, v4) || HasWayTo(AF_INET6, v6);
    // The kind of network isn't looked at: any way out counts as a local network, never as mobile
    // data.
    return isThere ? Reachability::LocalNetwork : Reachability::None;
}

void SurroundingsWatch::Look(Device& device) {
    constexpr double PERIOD = 1, TIME_ZONE_PERIOD = 60;  // seconds
    const double now = device.Uptime();
    // Both times start at 0, so the first call looks at everything.
    if (now < m_nextLook) return;
    m_nextLook = now + PERIOD;
    device.facts.reachability = FindReachability();
    // Reached only when the network was looked at too, so the time zone can come up to one such
    // interval late.
    if (now < m_nextTimeZone) return;
    m_nextTimeZone = now + TIME_ZONE_PERIOD;
    device.facts.timeZone = FindTimeZone();
}

double GetThreadSeconds() {
    // This clock stands still while the thread sleeps or waits.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

}  // namespace engine
