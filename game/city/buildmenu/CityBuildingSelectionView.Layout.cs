using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class CityBuildingSelectionView
{
    const float TabHeight = 42, TabWidth = 190, LargeHintWidth = 340, SkinTabWidth = 850;

    public static readonly PooledTemplate<BuildingTabButton> TabTemplate = new("tab", static parent =>
    {
        var tab = parent.AddChild("tab").SetSize(TabWidth, TabHeight);
        var background = tab.Add<BoxGraphic>(static shape => shape.Style = Theme.UnselectedTab);
        var selectedText = tab.AddEmptyText(Theme.CreateTextOnColour(18, Theme.TealEdge) with { Wraps = false });
        selectedText.FillParent(6);
        var unselectedText = tab.AddEmptyText(Theme.CardName with { FontSize = 17, Colour = Theme.MutedBrown, Wraps = false });
        unselectedText.FillParent(6);
        var newBadge = tab.AddExclamationBadge();
        var button = tab.Add<Button>();
        return tab.Add<BuildingTabButton>(tabButton =>
        {
            tabButton.button = button;
            tabButton.btBackground = background;
            tabButton.selectedText = selectedText;
            tabButton.unSelectedText = unselectedText;
            tabButton.adviseNewBuilding = newBadge;
        });
    });

    ScrollView cardList = null!;
    SceneObject menuPanel = null!, panelParent = null!, hint = null!, largeHint = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("build menu").FillParent();
        return root.Add<CityBuildingSelectionView>(view => view.BuildPage(root)).buildingSelectionViewPage;
    }

    void BuildPage(SceneObject parent)
    {
        var window = parent.AddChild("window").FillParent();
        // this button covers the city, so it must accept the building cards that the player drops on a lot behind it
        BuildingMenuPartFactory.AddInvisibleCloseButton(window, SendClose).Object.Add<DropSlot>();

        // the panel stands at the bottom of the screen
        menuPanel = window.AddChild("panel");
        menuPanel.Rect!.Pivot = Anchor.Bottom;
        menuPanel.Rect.AnchoredPosition = new(0, Theme.SpacingM);
        ResizeMenu();
        BuildPanel(menuPanel);

        var transition = parent.AddWindowTransition(window, menuPanel, isPanelOpaque: true).AddWindowSounds();
        // added after the panel, so that a dragged card is drawn above it
        draggableParent = parent.AddChild("dragged card").FillParent();
        buildingSelectionViewPage = parent.Add<UIPage>(page => page.transitions = [transition]);
        buildingSelectionViewPage.onEnterPage.Add(DoFill);
        buildingSelectionViewPage.onExitPage.Add(Close);
    }

    void BuildPanel(SceneObject panel)
    {
        panel.Add<CachedUiLayer>();
        AddTabs(panel);
        AddSmallHint(panel);

        // the panel's background, which covers the lower edge of the tabs
        panel.AddChild("paper").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 22 });
        AddCardList(panel);
        BuildLargeHint(panel);

        // the close button extends beyond the panel's upper right corner
        panel.AddCloseButton(SendClose).PinAt(Anchor.TopRight, size: new(46, 48), offset: new(8, 14));
    }

    /// <summary>Makes the menu as wide as the screen, or narrower if it offers only skins for the city.</summary>
    void ResizeMenu()
    {
        var rect = menuPanel.Rect!;
        var height = BuildingCardTemplates.CardSize.Y + 2 * Theme.SpacingM;
        var offersOnlySkins = GameData.City.isChoosingCitySkin;
        if (offersOnlySkins)
        {
            // a fixed width, in the middle of the screen
            rect.AnchorMin = Anchor.Bottom;
            rect.AnchorMax = Anchor.Bottom;
            rect.SizeDelta = new(SkinTabWidth, height);
        }
        else
        {
            // the width of the screen, minus a margin at each side
            rect.AnchorMin = Anchor.BottomLeft;
            rect.AnchorMax = Anchor.BottomRight;
            rect.SizeDelta = new(-2 * Theme.SpacingM, height);
        }
    }

    /// <summary>Adds the row for the three tabs, which stand on the panel's upper edge.</summary>
    void AddTabs(SceneObject panel)
    {
        // the selected tab is higher than the others. The panel covers the lower edge of all tabs
        const float SelectedTabHeight = TabHeight * 1.2f, CoveredHeight = 6;
        var rowSize = new Vector2(3 * TabWidth + 2 * Theme.SpacingXS, SelectedTabHeight);
        var row = panel.AddRow(spacing: Theme.SpacingXS, name: "tabs")
            .PinAt(Anchor.TopLeft, rowSize, offset: new(Theme.SpacingL, SelectedTabHeight - CoveredHeight));
        row.AlignChildren(Anchor.BottomLeft);
        listTabsComponent = row.Add<UIListHolderComponent>();
    }

    /// <summary>Adds a small hint beside the tabs, above the panel's upper edge. It explains how to use a card.</summary>
    void AddSmallHint(SceneObject panel)
    {
        hint = panel.AddChild("hint").PinAt(Anchor.TopRight, size: new(370, 34), offset: new(-Theme.SpacingXL - Theme.SpacingL, 42));
        // the background stops cards from being dropped on a lot behind this hint
        hint.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        hint.AddText(GetCityText("drag_to_lot"), Theme.TextOnGlass).FillParent(Theme.SpacingXS);
    }

    /// <summary>Builds a large hint at the right end of the panel, which explains how to use a card. It is shown if the cards leave enough space.</summary>
    void BuildLargeHint(SceneObject panel)
    {
        largeHint = panel.AddRow(spacing: Theme.SpacingM, name: "roomy hint").CentreChildrenVertically()
            .PinAt(Anchor.Right, size: new(LargeHintWidth, 120), offset: new(-Theme.SpacingXL - Theme.SpacingL, 0));
        largeHint.AddIcon("glove", 72);
        var style = Theme.Heading with { FontSize = 21, Colour = Theme.MutedBrown, Align = TextAlign.Centre };
        largeHint.AddText(GetCityText("drag_to_lot"), style).Object.SetSize(width: 230);
    }

    /// <summary>Shows the large hint if there is enough space beside the last card, and otherwise the small one above the cards.</summary>
    void ShowHint(bool areCardsShown)
    {
        var cardCount = currentTab?.entriesOnTab.Count ?? 0;
        var cardsWidth = cardCount * (BuildingCardTemplates.CardSize.X + Theme.SpacingS);
        var hasSpaceForLargeHint = cardsWidth + LargeHintWidth + 3 * Theme.SpacingXL < cardList.Rect.Size.X;
        hint.SetActive(areCardsShown && !hasSpaceForLargeHint);
        largeHint.SetActive(areCardsShown && hasSpaceForLargeHint);
    }

    void AddCardList(SceneObject panel)
    {
        cardList = panel.AddScrollView(row => listButtonsComponent = row.Add<UIListHolderComponent>(), isHorizontal: true);
        cardList.FillParent(Theme.SpacingM);
        panelParent = panel.AddChild("in place of cards").FillParent(Theme.SpacingM);
    }

    /// <summary>Shows or hides the list of building cards, and the hint how to use a card.</summary>
    void SetCardListVisible(bool isVisible)
    {
        cardList.Object.SetActive(isVisible);
        ShowHint(areCardsShown: isVisible);
    }
}
