namespace Vantor.RepairShop;

partial class PopupRepairChanceOfSuccessController
{
    public static PopupRepairChanceOfSuccessController Build(SceneObject parent)
    {
        var root = parent.AddChild("chance").FillParent();
        return root.Add<PopupRepairChanceOfSuccessController>(view =>
        {
            var dialog = root.AddDialog(new(TextTables.WorkshopsTableName, "repair_chance"), panel =>
            {
                panel.AddRow(row =>
                {
                    view.itemCard = row.AddItemCard();
                    row.AddColumn(words =>
                    {
                        view.titleText = words.AddEmptyText(Theme.Heading);
                        words.AddText(new LocalizedText(TextTables.WorkshopsTableName, "repair_chance_text"),
                            Theme.Label with { FontSize = 17, LineHeightFactor = 1.3f });
                    }, Theme.SpacingXS).SetSize(grow: 1);
                }, Theme.SpacingL).CentreChildrenVertically();
                view.buttonsContainer = panel.AddRow(spacing: Theme.SpacingM, name: "chances");
                view.buttonsContainer.ShareWidthAmongChildren();
            }, width: 800, () => view.page.DoPageClose());
            view.page = dialog.ConvertToPage();
            view.page.onEnterPage.Add(view.OnEnterPage);
            view.page.onExitPage.Add(view.OnExitPage);
        });
    }
}
