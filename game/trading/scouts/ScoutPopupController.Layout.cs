namespace Vantor.UI;

partial class ScoutPopupController
{
    const float PopupWidth = 1120, PanelTop = 276, ScoutSize = 330, ScoutWidthInside = 214;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("scout").FillParent();
        return root.Add<ScoutPopupController>(popup =>
        {
            var shown = root.AddDialogWithUntranslatedTitle("", body => popup.BuildContent(root, body), PopupWidth, popup.Close);
            root.Find("title")!.Get<Text>()!.Localize(new(TextTables.Collection, "scout_title"));
            var panel = root.Find("panel")!;

            // moves the panel up, to leave space for the inventory below it
            panel.Rect!.AnchorMin = new(0.5f);
            panel.Rect.AnchorMax = new(0.5f);
            panel.Rect.Pivot = new(0.5f, 1);
            panel.Rect.AnchoredPosition = new(0, PanelTop);
            popup.characterUI = panel.AddCharacter(CharacterType.NONE, size: ScoutSize, framing: CharacterSize.HALF);
            popup.characterUI.onAwake = false;
            popup.characterUI.PinAt(Anchor.BottomLeft, size: new(ScoutSize), offset: new(-52, 6));
            popup.scoutPortrait = panel.AddPicture(Icons.GetPortrait("scout_dora"), ScoutSize - 60).Object
                .PinAt(Anchor.BottomLeft, size: new(ScoutSize - 60), offset: new(-24, 8));
            popup.uiPage = shown.ConvertToPage();
            popup.uiPage.onEnterPage.Add(popup.OnEnterPage);
            popup.uiPage.onExitPage.Add(popup.OnExitPage);
        }).uiPage;
    }

    void BuildContent(SceneObject popupRoot, SceneObject body)
    {
        var row = body.AddRow(spacing: 0, name: "sides");
        row.AddChild("room for her").SetSize(ScoutWidthInside - Theme.SpacingL);
        uiScout = UIScout.Build(row);
        uiScout.Object.SetSize(grow: 1);

        // the row that contains two cards: the scout's search, and the exchange of an item
        cardRow = row.AddRow(spacing: Theme.SpacingM, name: "errands").SetSize(grow: 1);
        searchCard = UIScout.BuildCard(cardRow);
        scoutTradePopup = ScoutTradePopup.Build(popupRoot, cardRow);
    }
}
