namespace Vantor.UI.Kit;

/// <summary>Creates the part of a card that shows an item's stories, with a tab for each.</summary>
public static class ItemLoreFactory
{
    /// <summary>Fills an empty card with the view of an item's stories.</summary>
    /// <param name="size">The size of the card.</param>
    public static ItemLoreView BuildLoreView(SceneObject card, Vector2 size)
    {
        var tabs = AddTabs(card, size);
        var (scrollView, text) = AddStoryText(card, size);
        AddLockedStoryTooltip(card);

        return card.Add<ItemLoreView>(lore =>
        {
            lore.scrollRect = scrollView;
            lore.loreTabGroup = tabs;
            lore.loreText = text;
        });
    }

    static TabGroup AddTabs(SceneObject card, Vector2 cardSize)
    {
        var row = card.AddRow(spacing: Theme.SpacingXS, name: "tabs");
        row.PinAt(Anchor.Top, size: new(cardSize.X - 32, Theme.MinTouchSize), offset: new(0, -16));
        return row.Add<TabGroup>(tabs =>
        {
            tabs.instantiateTabs = true;
            tabs.container = row;
            tabs.tabPrefab = IndicatorFactory.TabTemplate;
        });
    }

    static (ScrollView ScrollView, Text Text) AddStoryText(SceneObject card, Vector2 cardSize)
    {
        var textStyle = Theme.Message with { FontSize = 20, LineHeightFactor = 1.4f };
        Text text = null!;
        var scrollView = card.AddScrollView(content => text = content.AddEmptyText(textStyle));

        // fills the card below the tabs
        const float heightOfTabs = Theme.MinTouchSize + Theme.SpacingXL;
        scrollView.FillParent(Theme.SpacingL);
        scrollView.Rect.OffsetMax = new(-Theme.SpacingL, -heightOfTabs);

        // the text is at least as high as the visible area, so that a short story is centred
        var visibleHeight = cardSize.Y - Theme.SpacingL - heightOfTabs;
        text.Object.Add<LayoutElement>(element => element.MinHeight = visibleHeight);
        return (scrollView, text);
    }

    /// <summary>Adds the tooltip that says why a story is locked.</summary>
    static void AddLockedStoryTooltip(SceneObject card) => card.Add<FloatingChangePosition>(tooltip =>
    {
        tooltip.popupChoice = card.AddChoicePopup();
        tooltip.canListenToEvents = true;
        tooltip.autoDisappearAfterSeconds = true;
    });
}
