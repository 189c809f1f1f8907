namespace Vantor.RepairShop;

partial class PopupRepairChanceOfSuccessController
{
    public static PopupRepairChanceOfSuccessController Build(SceneObject screen)
    {
        var home = screen.Child("chance").Filling();
        return home.Add<PopupRepairChanceOfSuccessController>(view =>
        {
            var dialog = home.Dialog(new(Texts.Workshops, "repair_chance"), panel =>
            {
                panel.Row(row =>
                {
                    view.itemCard = row.ItemCard();
                    row.Column(words =>
                    {
                        view.titleText = words.Text("", Theme.Heading);
                        words.Text(new LocalizedText(Texts.Workshops, "repair_chance_text"), Theme.Label with { Size = 17, LineHeight = 1.3f });
                    }, Theme.Gap).Sized(grow: 1);
                }, Theme.Wide).Centred();
                view.buttonsContainer = panel.Row(null, Theme.Room, name: "chances");
                view.buttonsContainer.Get<RowGroup>()!.Spreads = true;
            }, 800, () => view.page.DoPageClose());
            view.page = dialog.Page();
            view.page.onEnterPage.Add(view.OnEnterPage);
            view.page.onExitPage.Add(view.OnExitPage);
        });
    }
}
