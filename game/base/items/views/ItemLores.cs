namespace Vantor.UI.Kit;

/// <summary>The stories of an item on a card: a tab for each, and room for a long one.</summary>
public static class ItemLores
{
    /// <param name="card">A card of this size.</param>
    public static ItemLoreView Build(SceneObject card, Vector2 size)
    {
        var tabs = card.Row(null, Theme.Gap, name: "tabs");
        tabs.Pinned(new(0.5f, 1), new(size.X - 32, Theme.Finger), new(0, -16));
        var group = tabs.Add<TabGroup>(one =>
        {
            one.instantiateTabs = true;
            one.container = tabs;
            one.tabPrefab = Gauges.Tab;
        });
        Text text = null!;
        var scroll = card.Scroll(content =>
        {
            text = content.Text("", Theme.Message with { Size = 20, LineHeight = 1.4f });
            // a short story stands in the middle, a long one scrolls
            text.Object.Add<LayoutElement>(element => element.MinHeight = size.Y - Theme.Wide - Theme.Finger - Theme.Far);
        });
        scroll.Object.Filling(Theme.Wide);
        scroll.Rect.OffsetMax = new(-Theme.Wide, -Theme.Finger - Theme.Far);
        // says why a story can't be read yet
        card.Add<FloatingChangePosition>(tip =>
        {
            tip.popupChoice = card.ChoiceBox();
            tip.canListenToEvents = true;
            tip.autoDisappearAfterSeconds = true;
        });
        return card.Add<ItemLoreView>(lore =>
        {
            lore.scrollRect = scroll;
            lore.loreTabGroup = group;
            lore.loreText = text;
        });
    }
}
