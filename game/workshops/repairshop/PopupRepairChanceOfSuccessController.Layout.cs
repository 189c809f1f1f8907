namespace Vantor.RepairShop;

partial class PopupRepairChanceOfSuccessController
{
    public static PopupRepairChanceOfSuccessController Build(SceneObject parent)
    {
        var root = parent.Child("chance").FillParent();
        return root.Add<PopupRepairChanceOfSuccessController>(view =>
        {
            var dialog = root.Dialog(new(Texts.Workshops, "repair_chance"), panel =>
            {
                panel.Row(row =>
                {
                    view.itemCard = row.ItemCard();
                    row.Column(words =>
                    {
                        view.titleText = words.Text("", Theme.Heading);
                        words.Text(new LocalizedText(Texts.Workshops, "repair_chance_text"), Theme.Label with { Size = 17, LineHeight = 1.3f });
                    }, Theme.SpacingXS).SetSize(grow: 1);
                }, Theme.SpacingL).CentreChildren();
                view.buttonsContainer = panel.Row(null, Theme.SpacingM, name: "chances");
                view.buttonsContainer.Get<RowLayout>()!.DistributesSpace = true;
            }, 800, () => view.page.DoPageClose());
            view.page = dialog.AsPage();
            view.page.onEnterPage.Add(view.OnEnterPage);
            view.page.onExitPage.Add(view.OnExitPage);
        });
    }
}
