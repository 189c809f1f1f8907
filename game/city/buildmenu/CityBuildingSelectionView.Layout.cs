using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class CityBuildingSelectionView
{
    const float TabHeight = 42, TabWidth = 190, LargeHintWidth = 340, SkinTabWidth = 850;

    public static readonly PooledTemplate<BuildingTabButton> TabTemplate = new("tab", static parent =>
    {
        var tab = parent.AddChild("tab").SetSize(TabWidth, TabHeight);
        var back = tab.Add<BoxGraphic>(static shape => shape.Style = Theme.UnselectedTab);
        var selected = tab.AddEmptyText(Theme.CreateTextOnColour(18, Theme.TealEdge) with { Wraps = false });
        selected.FillParent(6);
        var unselected = tab.AddEmptyText(Theme.CardName with { FontSize = 17, Colour = Theme.MutedBrown, Wraps = false });
        unselected.FillParent(6);
        var advice = tab.AddExclamationBadge();
        var button = tab.Add<Button>();
        return tab.Add<BuildingTabButton>(one =>
        {
            one.button = button;
            one.btBackground = back;
            one.selectedText = selected;
            one.unSelectedText = unselected;
            one.adviseNewBuilding = advice;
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
        var panel = menuPanel = window.AddChild("panel");
        panel.Rect!.Pivot = new(0.5f, 0);
        ResizeMenu();
        panel.Rect.AnchoredPosition = new(0, Theme.SpacingM);
        panel.Add<CachedUiLayer>();
        AddTabs(panel);
        panel.AddChild("paper").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 22 });
        AddCardList(panel);
        BuildLargeHint(panel);
        var cross = panel.AddCloseButton(SendClose);
        cross.PinAt(Anchor.TopRight, size: new(46, 48), offset: new(8, 14));
        var transition = parent.AddWindowTransition(window, panel).AddWindowSounds();
        draggableParent = parent.AddChild("carried").FillParent();
        buildingSelectionViewPage = parent.Add<UIPage>(page => page.transitions = [transition]);
        buildingSelectionViewPage.onEnterPage.Add(DoFill);
        buildingSelectionViewPage.onExitPage.Add(Close);
    }

    /// <summary>Makes the menu as wide as the screen, or narrower if it offers only skins for the city.</summary>
    void ResizeMenu()
    {
        var isNarrow = GameData.City.isChoosingCitySkin;
        menuPanel.Rect!.AnchorMin = new(isNarrow ? 0.5f : 0, 0);
        menuPanel.Rect.AnchorMax = new(isNarrow ? 0.5f : 1, 0);
        menuPanel.Rect.SizeDelta = new(isNarrow ? SkinTabWidth : -2 * Theme.SpacingM, BuildingCardTemplates.CardSize.Y + 2 * Theme.SpacingM);
    }

    void AddTabs(SceneObject panel)
    {
        var row = panel.AddRow(spacing: Theme.SpacingXS, name: "tabs")
            .PinAt(Anchor.TopLeft, size: new(3 * TabWidth + 2 * Theme.SpacingXS, TabHeight * 1.2f), offset: new(Theme.SpacingL, TabHeight * 1.2f - 6));
        row.AlignChildren(Anchor.BottomLeft);
        listTabsComponent = row.Add<UIListHolderComponent>();
        hint = panel.AddChild("hint").PinAt(Anchor.TopRight, size: new(370, 34), offset: new(-Theme.SpacingXL - Theme.SpacingL, 42));

        // the background stops cards from being dropped on a lot behind this hint
        hint.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        hint.AddText(GetCityText("drag_to_lot"), Theme.TextOnGlass).FillParent(Theme.SpacingXS);
    }

    /// <summary>Builds a large hint that explains how to use a card. It is shown if there is enough space beside the last card.</summary>
    void BuildLargeHint(SceneObject panel) => largeHint = panel.AddRow(static row =>
    {
        row.AddIcon("glove", 72);
        row.AddText(GetCityText("drag_to_lot"), Theme.Heading with { FontSize = 21, Colour = Theme.MutedBrown, Align = TextAlign.Centre }).Object.SetSize(230);
    }, Theme.SpacingM, name: "roomy hint").CentreChildrenVertically().PinAt(Anchor.Right, new(LargeHintWidth, 120), new(-Theme.SpacingXL - Theme.SpacingL, 0));

    void ShowHint(bool areCardsShown)
    {
        var isRoomy =
            (currentTab?.entriesOnTab.Count ?? 0) * (BuildingCardTemplates.CardSize.X + Theme.SpacingS)
            + LargeHintWidth + 3 * Theme.SpacingXL < cardList.Rect.Size.X;
        hint.SetActive(areCardsShown && !isRoomy);
        largeHint.SetActive(areCardsShown && isRoomy);
    }

    void AddCardList(SceneObject panel)
    {
        cardList = panel.AddScrollView(row => listButtonsComponent = row.Add<UIListHolderComponent>(), isHorizontal: true);
        cardList.FillParent(Theme.SpacingM);
        panelParent = panel.AddChild("in place of cards").FillParent(Theme.SpacingM);
    }

    void ShowCards(bool areShown)
    {
        cardList.Object.SetActive(areShown);
        ShowHint(areShown);
    }
}
