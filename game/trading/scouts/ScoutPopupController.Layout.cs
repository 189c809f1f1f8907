namespace Vantor.UI;

partial class ScoutPopupController
{
    const float Width = 1120, AboveMiddle = 276, Person = 330, PersonInside = 214;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("scout").FillParent();
        return root.Add<ScoutPopupController>(popup =>
        {
            var shown = root.PlainDialog("", body => popup.Fill(root, body), Width, popup.Close);
            root.Find("title")!.Get<Text>()!.Localized(new(Texts.Collection, "scout_title"));
            var panel = root.Find("panel")!;
            // moves the panel up, to leave space for the inventory below it
            (panel.Rect!.AnchorMin, panel.Rect.AnchorMax, panel.Rect.Pivot) = (new(0.5f), new(0.5f), new(0.5f, 1));
            panel.Rect.AnchoredPosition = new(0, AboveMiddle);
            popup.characterUI = panel.Person(CharacterType.NONE, size: Person, framing: CharacterSize.HALF);
            popup.characterUI.onAwake = false;
            popup.characterUI.Object.PinAt(Vector2.Zero, new(Person), new(-52, 6));
            popup.goggles = panel.Picture(Icons.Portrait("scout_dora"), Person - 60).Object.PinAt(Vector2.Zero, new(Person - 60), new(-24, 8));
            popup.uiPage = shown.AsPage();
            popup.uiPage.onEnterPage.Add(popup.OnEnterPage);
            popup.uiPage.onExitPage.Add(popup.OnExitPage);
        }).uiPage;
    }

    void Fill(SceneObject popupRoot, SceneObject body)
    {
        var row = body.Row(null, 0, name: "sides");
        row.Child("room for her").SetSize(PersonInside - Theme.SpacingL);
        uiScout = UIScout.Build(row);
        uiScout.Object.SetSize(grow: 1);
        // the row for two cards: one for the search, one for the exchange
        tradeRow = row.Row(null, Theme.SpacingM, name: "errands").SetSize(grow: 1);
        searchCard = UIScout.BuildCard(tradeRow);
        scoutTradePopup = ScoutTradePopup.Build(popupRoot, tradeRow);
    }
}
