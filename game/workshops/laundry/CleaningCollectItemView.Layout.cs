namespace Vantor.Cleanning;

partial class CleaningCollectItemView
{
    const float PanelWidth = 330;

    public static CleaningCollectItemView Build(SceneObject screen)
    {
        var home = screen.Child("clean item").Filling();
        return home.Add<CleaningCollectItemView>(view =>
        {
            view.BuildPage(home);
            view.itemRevealView = ItemRevealView.Build(screen);
            view.itemRevealView.delayAnimation = 1.8f;
            view.itemRevealView.revealItemSound = new() { audioClip = AudioList.CLEANING_REVEAL, audioType = AudioType.SFX };
        });
    }

    void BuildPage(SceneObject home)
    {
        var window = home.Child("window").Filling();
        window.Add<Shape>(static shape => shape.Style = Theme.Veil);
        var row = window.Row(null, Theme.Far, name: "result");
        row.Pinned(new(0.5f), new(ItemCards.LargeSize.X + Theme.Far + PanelWidth, ItemCards.LargeSize.Y)).Centred();
        itemCard = row.LargeItemCard();
        row.Column(column =>
        {
            column.Text(new LocalizedText(Texts.Workshops, "cleaning_done"), Theme.OnPicture with { Size = 30, Wraps = true });
            Line(column, "cleaning_before", 22, out dirtyPriceTextItem);
            Line(column, "cleaning_after", 40, out var price);
            cleanItemPriceTextItem = price.Object.Add<UpdatableValueSimple>(value => value.valueText = price);
            collectItemButton = column.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "collect"), () => CollectItem().Forget(), PanelWidth).OnEnter();
        }, Theme.Wide, name: "worth").Sized(PanelWidth);
        var shown = home.Appearing(window, row).Heard();
        page = home.Add<UIPage>(one => one.transitions = [shown]);
        page.onEnterPage.Add(CountPrice);
    }

    static void Line(SceneObject column, string label, float size, out Text number)
    {
        var card = column.Card(Theme.QuietEdge, new(PanelWidth, size + Theme.Far));
        card.Text(new LocalizedText(Texts.Workshops, label), Theme.Label with { Size = 17 }).Object.Pinned(new(0, 0.5f), new(120, 26), new(Theme.Room, 2));
        card.Icon("sc", size).Object.Pinned(new(1, 0.5f), new(size), new(-132, 2));
        number = card.Text("", Theme.Number with { Size = size, Align = TextAlign.Left });
        number.Object.Pinned(new(1, 0.5f), new(120, size + 10), new(-Theme.Gap, 2));
    }
}
