namespace Vantor.UI;

partial class ScoutPopupController
{
    const float Width = 1120, AboveMiddle = 276, Person = 330, PersonInside = 214;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("scout").Filling();
        return home.Add<ScoutPopupController>(popup =>
        {
            var shown = home.PlainDialog("", body => popup.Fill(home, body), Width, popup.Close);
            home.Find("title")!.Get<Text>()!.Localized(new(Texts.Collection, "scout_title"));
            var panel = home.Find("panel")!;
            // leaves space for the inventory below the panel
            (panel.Rect!.AnchorMin, panel.Rect.AnchorMax, panel.Rect.Pivot) = (new(0.5f), new(0.5f), new(0.5f, 1));
            panel.Rect.AnchoredPosition = new(0, AboveMiddle);
            popup.characterUI = panel.Person(CharacterType.NONE, size: Person, framing: CharacterSize.HALF);
            popup.characterUI.onAwake = false;
            popup.characterUI.Object.Pinned(Vector2.Zero, new(Person), new(-52, 6));
            popup.goggles = panel.Picture(Icons.Portrait("scout_dora"), Person - 60).Object.Pinned(Vector2.Zero, new(Person - 60), new(-24, 8));
            popup.uiPage = shown.Page();
            popup.uiPage.onEnterPage.Add(popup.OnEnterPage);
            popup.uiPage.onExitPage.Add(popup.OnExitPage);
        }).uiPage;
    }

    void Fill(SceneObject home, SceneObject body)
    {
        var row = body.Row(null, 0, name: "sides");
        row.Child("room for her").Sized(PersonInside - Theme.Wide);
        uiScout = UIScout.Build(row);
        uiScout.Object.Sized(grow: 1);
        // search and exchange, one card each
        errands = row.Row(null, Theme.Room, name: "errands").Sized(grow: 1);
        searchBeside = UIScout.BuildCard(errands);
        scoutTradePopup = ScoutTradePopup.Build(home, errands);
    }
}
