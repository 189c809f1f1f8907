namespace Vantor.UI;

partial class ScoutPopupController
{
    /// <summary>The way from the middle of the screen to the middle of the panel's upper edge.</summary>
    static readonly Vector2 panelPlace = new(0, 276);

    /// <summary>The size of the scout's picture, and its width inside the panel. The rest extends beyond the panel's left edge.</summary>
    const float ScoutSize = 330, ScoutWidthInside = 214;
    const float PopupWidth = 1120;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("scout").FillParent();
        return root.Add<ScoutPopupController>(popup =>
        {
            var title = new LocalizedText(TextTables.Collection, "scout_title");
            var transition = root.AddDialog(title, body => popup.BuildContent(root, body), PopupWidth, close: popup.Close);
            popup.panel = root.Find("panel")!;
            popup.panelGrowth = root.Get<ScaleTransition>()!;
            MovePanelUp(popup.panel.Rect!);

            // during an exchange, the scout's larger picture shows how she feels about it
            popup.BuildScoutPictures(popup.panel);
            popup.scoutTradePopup.scout = popup.characterUI;

            popup.uiPage = transition.ConvertToPage();
            popup.uiPage.onEnterPage.Add(popup.OnEnterPage);
            popup.uiPage.onExitPage.Add(popup.OnExitPage);
        }).uiPage;
    }

    /// <summary>Fixes the panel's upper edge at a certain height, to leave space for the inventory below the panel.</summary>
    static void MovePanelUp(AnchoredRect panel)
    {
        // measures the position from the middle of the screen to the middle of the panel's upper edge
        panel.AnchorMin = new(0.5f);
        panel.AnchorMax = new(0.5f);
        panel.Pivot = new(0.5f, 1);
        panel.AnchoredPosition = panelPlace;
    }

    /// <summary>Builds two pictures of the scout. The popup shows the larger one if it offers an exchange, and the smaller one otherwise.</summary>
    void BuildScoutPictures(SceneObject panel)
    {
        // the larger picture is loaded when the popup opens
        characterUI = panel.AddCharacter(CharacterType.NONE, size: ScoutSize, framing: CharacterSize.HALF);
        characterUI.onAwake = false;
        characterUI.PinAt(Anchor.BottomLeft, size: new(ScoutSize), offset: new(-52, 6));

        const float smallerSize = ScoutSize - 60;
        scoutPortrait = panel.AddPicture(Icons.GetModelPicture("scout_dora"), smallerSize).Object;
        scoutPortrait.PinAt(Anchor.BottomLeft, size: new(smallerSize), offset: new(-24, 8));
    }

    void BuildContent(SceneObject popupRoot, SceneObject body)
    {
        var row = body.AddRow(spacing: 0, name: "sides");

        // an empty child, which leaves space for the scout's picture
        row.AddChild("room for her").SetSize(ScoutWidthInside - Theme.SpacingL);
        uiScout = UIScout.Build(row);
        uiScout.Object.SetSize(grow: 1);

        // the row that contains two cards: the scout's search, and the exchange of an item
        cardRow = row.AddRow(spacing: Theme.SpacingM, name: "errands").SetSize(grow: 1);
        searchCard = UIScout.BuildCard(cardRow);
        scoutTradePopup = ScoutTradePopup.Build(popupRoot, cardRow);
    }
}
