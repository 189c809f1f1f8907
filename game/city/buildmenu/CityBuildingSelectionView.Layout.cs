using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingSelectionView
{
    const float TabHeight = 42, TabWidth = 190, RoomyHintWidth = 340, TownWidth = 850;

    public static readonly Template<BuildingTabButton> TabTemplate = new("tab", static parent =>
    {
        var tab = parent.Child("tab").Sized(TabWidth, TabHeight);
        var back = tab.Add<Shape>(static shape => shape.Style = Theme.TabOff);
        var selected = tab.Text("", Theme.OnColour(18, Theme.TealEdge) with { Wraps = false });
        selected.Object.Filling(6);
        var unselected = tab.Text("", Theme.CardName with { Size = 17, Colour = Theme.InkSoft, Wraps = false });
        unselected.Object.Filling(6);
        var advice = tab.Badge("!").Object.Parent!;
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

    ScrollView list = null!;
    SceneObject tray = null!, panelPlace = null!, hint = null!, roomyHint = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("build menu").Filling();
        return home.Add<CityBuildingSelectionView>(view => view.BuildIn(home)).buildingSelectionViewPage;
    }

    void BuildIn(SceneObject home)
    {
        var window = home.Child("window").Filling();
        // the slot accepts cards that are dropped on the city; the card itself then looks for a lot there
        MenuParts.CityAround(window, SendClose).Object.Add<DropSlot>();
        var panel = tray = window.Child("panel");
        panel.Rect!.Pivot = new(0.5f, 0);
        PlaceTray();
        panel.Rect.AnchoredPosition = new(0, Theme.Room);
        panel.Add<Layer>();
        Tabs(panel);
        panel.Child("paper").Filling().Add<Shape>(static shape => shape.Style = Theme.Panel with { Radius = 22 });
        Cards(panel);
        RoomyHint(panel);
        var cross = panel.CloseButton(SendClose);
        cross.Object.Pinned(Vector2.One, new(46, 48), new(8, 14));
        var transition = home.Appearing(window, panel).Heard();
        draggableParent = home.Child("carried").Filling();
        buildingSelectionViewPage = home.Add<UIPage>(page => page.transitions = [transition]);
        buildingSelectionViewPage.onEnterPage.Add(DoFill);
        buildingSelectionViewPage.onExitPage.Add(Close);
    }

    /// <summary>Makes the menu as wide as the screen, or narrower if it shows only the few looks of the city.</summary>
    void PlaceTray()
    {
        var isNarrow = City.isChoosingTown;
        (tray.Rect!.AnchorMin, tray.Rect.AnchorMax) = (new(isNarrow ? 0.5f : 0, 0), new(isNarrow ? 0.5f : 1, 0));
        tray.Rect.SizeDelta = new(isNarrow ? TownWidth : -2 * Theme.Room, BuildingCards.Size.Y + 2 * Theme.Room);
    }

    void Tabs(SceneObject panel)
    {
        var row = panel.Row(null, Theme.Gap, name: "tabs").Pinned(new(0, 1), new(3 * TabWidth + 2 * Theme.Gap, TabHeight * 1.2f), new(Theme.Wide, TabHeight * 1.2f - 6));
        row.Get<RowGroup>()!.Stretches = false;
        row.Get<RowGroup>()!.Alignment = Vector2.Zero;
        listTabsComponent = row.Add<UIListHolderComponent>();
        hint = panel.Child("hint").Pinned(Vector2.One, new(370, 34), new(-Theme.Far - Theme.Wide, 42));
        // the background stops cards from being dropped on a lot behind this hint
        hint.Add<Shape>(static shape => shape.Style = Theme.Pill);
        hint.Text(CityText("drag_to_lot"), Theme.OnGlass).Object.Filling(Theme.Gap);
    }

    /// <summary>Builds a larger version of the same hint. It is shown beside the last card if there is enough room.</summary>
    void RoomyHint(SceneObject panel) => roomyHint = panel.Row(static row =>
    {
        row.Icon("glove", 72);
        row.Text(CityText("drag_to_lot"), Theme.Heading with { Size = 21, Colour = Theme.InkSoft, Align = TextAlign.Centre }).Object.Sized(230);
    }, Theme.Room, name: "roomy hint").Centred().Pinned(new(1, 0.5f), new(RoomyHintWidth, 120), new(-Theme.Far - Theme.Wide, 0));

    void ShowHint(bool areCardsShown)
    {
        var isRoomy = (currentTab?.entriesOnTab.Count ?? 0) * (BuildingCards.Size.X + Theme.Space) + RoomyHintWidth + 3 * Theme.Far < list.Rect.Size.X;
        hint.SetActive(areCardsShown && !isRoomy);
        roomyHint.SetActive(areCardsShown && isRoomy);
    }

    void Cards(SceneObject panel)
    {
        list = panel.Scroll(row => listButtonsComponent = row.Add<UIListHolderComponent>(), horizontal: true);
        list.Object.Filling(Theme.Room);
        panelPlace = panel.Child("in place of cards").Filling(Theme.Room);
    }

    void ShowCards(bool areShown)
    {
        list.Object.SetActive(areShown);
        ShowHint(areShown);
    }
}
