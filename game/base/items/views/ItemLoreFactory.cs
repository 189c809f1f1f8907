namespace Vantor.UI.Kit;

/// <summary>Creates the part of a card that shows an item's stories, with a tab for each.</summary>
public static class ItemLoreFactory
{
    /// <summary>Fills an empty card with the view of an item's stories.</summary>
    /// <param name="size">The size of the card.</param>
    public static ItemLoreView BuildLoreView(SceneObject card, Vector2 size)
    {
        var tabs = card.AddRow(spacing: Theme.SpacingXS, name: "tabs");
        tabs.PinAt(Anchor.Top, size: new(size.X - 32, Theme.MinTouchSize), offset: new(0, -16));
        var group = tabs.Add<TabGroup>(tabGroup =>
        {
            tabGroup.instantiateTabs = true;
            tabGroup.container = tabs;
            tabGroup.tabPrefab = IndicatorFactory.TabTemplate;
        });
        Text text = null!;
        var scroll = card.AddScrollView(content =>
        {
            text = content.AddEmptyText(Theme.Message with { FontSize = 20, LineHeightFactor = 1.4f });
            // make the text at least as high as the visible area of the scroll view, so that a short story is centred
            text.Object.Add<LayoutElement>(element => element.MinHeight = size.Y - Theme.SpacingL - Theme.MinTouchSize - Theme.SpacingXL);
        });
        scroll.FillParent(Theme.SpacingL);
        scroll.Rect.OffsetMax = new(-Theme.SpacingL, -Theme.MinTouchSize - Theme.SpacingXL);

        // add a tooltip that says why a story is locked
        card.Add<FloatingChangePosition>(tip =>
        {
            tip.popupChoice = card.AddChoicePopup();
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
