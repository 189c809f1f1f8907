namespace Vantor.RepairShop;

partial class PopupRepairChanceOfSuccessController
{
    public static PopupRepairChanceOfSuccessController Build(SceneObject parent)
    {
        var root = parent.AddChild("chance").FillParent();
        return root.Add<PopupRepairChanceOfSuccessController>(view =>
        {
            var title = new LocalizedText(TextTables.WorkshopsTableName, "repair_chance");
            var dialog = root.AddDialog(title, view.BuildContent, width: 800, close: () => view.page.DoPageClose());
            view.page = dialog.ConvertToPage();
            view.page.onEnterPage.Add(view.OnEnterPage);
            view.page.onExitPage.Add(view.OnExitPage);
        });
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            itemCard = row.AddItemCard();
            row.AddColumn(BuildTexts, Theme.SpacingXS).SetSize(grow: 1);
        }, Theme.SpacingL).CentreChildrenVertically();

        // the row is filled with one card for each chance of success when the popup opens
        buttonsContainer = panel.AddRow(spacing: Theme.SpacingM, name: "chances");
        buttonsContainer.ShareWidthAmongChildren();
    }

    void BuildTexts(SceneObject column)
    {
        titleText = column.AddEmptyText(Theme.Heading);
        var explanation = new LocalizedText(TextTables.WorkshopsTableName, "repair_chance_text");
        column.AddText(explanation, Theme.Label with { FontSize = 17, LineHeightFactor = 1.3f });
    }
}
