#pragma once
#include <string>

#include "assets/packed_assets.h"
#include "engine/scene/node.h"
#include "engine/scene/template.h"

namespace game {

// Shows one cell for each model, as children "item_0", "item_1" and so on of a row or grid. Cells are made
// from their template when they are first needed; those that aren't needed now are hidden.
template <class Cell, class Models, class Fill>
void ShowCells(engine::Node& row, const char* templateName, const Models& models, const Fill& fill) {
    int count = 0;
    for (const auto& model : models) {
        const std::string name = "item_" + std::to_string(count++);
        engine::Node* cell = row.Find(name);
        if (!cell) {
            const TemplateRef source = PackedAssets::LoadTemplate("ab_ui.ab", templateName);
            cell = source ? source->Instantiate(&row) : nullptr;
            if (!cell) return;
            cell->SetName(name);
        }
        cell->SetActive(true);
        if (auto* view = cell->template Get<Cell>()) fill(*view, model);
    }
    while (engine::Node* surplus = row.Find("item_" + std::to_string(count++))) surplus->SetActive(false);
}

// Most cells have UpdateContent(model).
template <class Cell, class Models>
void ShowCells(engine::Node& row, const char* templateName, const Models& models) {
    ShowCells<Cell>(row, templateName, models,
                    [](Cell& cell, const auto& model) { cell.UpdateContent(model); });
}

}  // namespace game
