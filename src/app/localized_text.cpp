#include "app/localized_text.h"

#include "app/localization_service.h"
#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/ui/text.h"

namespace game {
namespace {

using LanguageListener = engine::Delegate<void(LocalizationService&)>;

constexpr float SMALLEST_SIZE = 18;

const engine::RegisterComponent s_localizedText = engine::ComponentFields<LocalizedText>("LocalizedText")
                                                      .Field("file", &LocalizedText::File)
                                                      .Field("key", &LocalizedText::Key);

const engine::RegisterComponent s_localizedTextFont =
    engine::ComponentFields<LocalizedTextFont>("LocalizedTextFont")
        .Field("digits", &LocalizedTextFont::IsDigitText)
        .Field("keepFit", &LocalizedTextFont::IsNoNeedsOverrideBestFit)
        .Field("style", &LocalizedTextFont::fontStyle,
               {{"default", GameFontStyle::Default},
                {"bold", GameFontStyle::EnglishFont_Bold},
                {"extra-bold", GameFontStyle::EnglishFont_ExtraBold},
                {"chinese", GameFontStyle::ChineseFont}});

}  // namespace

void LocalizedText::OnCreate() {
    OnLocalization(LocalizationService::Instance());
    LocalizationService::OnLanguageChanged.Add(LanguageListener::To<&LocalizedText::OnLocalization>(this));
}

void LocalizedText::OnLocalization(LocalizationService& localization) {
    auto* text = GetNode().Get<engine::Text>();
    if (!text) text = GetNode().Find<engine::Text>("Text");
    if (text && !Key.empty()) text->SetText(localization.GetFromFile(File, Key, text->GetText()));
}

void LocalizedTextFont::OnCreate() {
    UpdateFont();
    LocalizationService::OnLanguageChanged.Add(
        LanguageListener::To<&LocalizedTextFont::OnLocalization>(this));
}

void LocalizedTextFont::OnStart() {
    if (const auto* text = GetNode().Get<engine::Text>()) m_normalSize = text->GetFontSize();
    UpdateFont();
}

void LocalizedTextFont::UpdateFont() {
    auto* text = GetNode().Get<engine::Text>();
    if (!text) return;
    if (!IsNoNeedsOverrideBestFit) {
        text->SetBestFit(true);
        if (m_normalSize > 0) {
            text->SetMinSize(SMALLEST_SIZE);
            text->SetMaxSize(m_normalSize);
        }
    }
    // All styles but the default share one heavy font.
    if (IsDigitText || fontStyle != GameFontStyle::Default) text->SetFont(engine::FontStyle::Bold);
}

}  // namespace game
