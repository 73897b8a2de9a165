#include "ui/tips/wait_for_response_page.h"

#include "app/identifies.h"
#include "app/message.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/image.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

constexpr const char *SPINNER = "waiting", *SHADE = "shade";
constexpr float DEGREES_A_SECOND = -270;

}  // namespace

void WaitForResponsePage::Open(bool isOverlay) {
    PageManager::OpenPage(PagePaths::WaitForResponse, nullptr, isOverlay);
}
void WaitForResponsePage::Close() { PageManager::ClosePage(PagePaths::WaitForResponse); }

std::string WaitForResponsePage::GetPagePath() const { return PagePaths::WaitForResponse; }

void WaitForResponsePage::SetParams(const UiParams& uiParams) {
    BasePage::SetParams(uiParams);
    if (!uiParams.Has(Identifies::WAITING_FLAG)) return;
    const bool isTold = uiParams.Get<bool>(Identifies::WAITING_FLAG);
    ShowPart(SPINNER, isTold);
    if (auto* shade = FindPart<engine::Image>(SHADE); shade && !isTold) shade->SetColor({0, 0, 0, 0});
}

void WaitForResponsePage::OnFrame() {
    if (engine::Node* spinner = root()->Find(SPINNER); spinner && spinner->IsActiveInTree())
        spinner->SetRotation(std::fmod(
            spinner->GetRotation() + DEGREES_A_SECOND * engine::Engine::Current().GetDeltaTime(), 360.0f));
}

void WaitForResponsePage::OnRequestSuccess(Message&) { Close(); }

void WaitForResponsePage::OnRequestFailed(Message& message) {
    Close();
    if (const auto text = message.Get<std::string>(Identifies::ERROR_MESSAGE); !text.empty())
        TinyTipsPage::ShowTips(text);
}

static const engine::RegisterComponent s_waitForResponsePage =
    engine::ComponentFields<WaitForResponsePage>("WaitForResponsePage");

}  // namespace game
