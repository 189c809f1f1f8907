namespace Vantor.UI;

partial class ScoutPopupController
{
    const float PopupWidth = 1120, PanelTop = 276, ScoutSize = 330, ScoutWidthInside = 214;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("scout").FillParent();
        return root.Add<ScoutPopupController>(popup =>
        {
            var transition = root.AddDialog(new(TextTables.Collection, "scout_title"), body => popup.BuildContent(root, body), PopupWidth, popup.Close);

            // moves the panel up, to leave space for the inventory below it
            var panel = root.Find("panel")!;
            panel.Rect!.AnchorMin = new(0.5f);
            panel.Rect.AnchorMax = new(0.5f);
            panel.Rect.Pivot = new(0.5f, 1);
            panel.Rect.AnchoredPosition = new(0, PanelTop);
            popup.BuildScoutPictures(panel);

            popup.uiPage = transition.ConvertToPage();
            popup.uiPage.onEnterPage.Add(popup.OnEnterPage);
            popup.uiPage.onExitPage.Add(popup.OnExitPage);
        }).uiPage;
    }

    /// <summary>Builds the scout's two pictures, of which one is shown: the animated character for an exchange, or else the portrait.</summary>
    void BuildScoutPictures(SceneObject panel)
    {
        characterUI = panel.AddCharacter(CharacterType.NONE, size: ScoutSize, framing: CharacterSize.HALF);
        characterUI.onAwake = false;
        characterUI.PinAt(Anchor.BottomLeft, size: new(ScoutSize), offset: new(-52, 6));

        const float portraitSize = ScoutSize - 60;
        scoutPortrait = panel.AddPicture(Icons.GetPortrait("scout_dora"), portraitSize).Object;
        scoutPortrait.PinAt(Anchor.BottomLeft, size: new(portraitSize), offset: new(-24, 8));
    }

    void BuildContent(SceneObject popupRoot, SceneObject body)
    {
        var row = body.AddRow(spacing: 0, name: "sides");

        // leaves space for the scout's picture
        row.AddChild("room for her").SetSize(ScoutWidthInside - Theme.SpacingL);
        uiScout = UIScout.Build(row);
        uiScout.Object.SetSize(grow: 1);

        // the row that contains two cards: the scout's search, and the exchange of an item
        cardRow = row.AddRow(spacing: Theme.SpacingM, name: "errands").SetSize(grow: 1);
        searchCard = UIScout.BuildCard(cardRow);
        scoutTradePopup = ScoutTradePopup.Build(popupRoot, cardRow);
    }
}
