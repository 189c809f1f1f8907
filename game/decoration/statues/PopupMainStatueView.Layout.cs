namespace Vantor.UI;

partial class PopupMainStatueView
{
    const float Width = 620;

    static readonly BoxStyle
        bronze = new() { Fill = Colour.FromHex("C98A55"), FillBelow = Colour.FromHex("A8683A"), Radius = 14, Edge = 5, EdgeColour = Colour.FromHex("6E4224"), Gloss = 0.2f },
        rivet = new() { Fill = Colour.FromHex("F0C38E"), FillBelow = Colour.FromHex("8C552F"), Radius = 40 };

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("plaque").Filling();
        var view = home.Add<PopupMainStatueView>();
        var window = home.Child("window").Filling();
        MenuParts.CityAround(window, view.Close);
        var panel = window.Panel("", view.FillPanel, Width, close: view.Close);
        panel.Rect!.At(new(1, 0.5f), new(Width, 200), new(-Theme.Far, -Theme.Wide));
        view.statueName = panel.Find("title")!.Get<Text>()!;
        var transition = home.Appearing(window, panel).Heard();
        return home.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPages.MainStatue];
            page.transitions = [transition];
        });
    }

    void FillPanel(SceneObject body)
    {
        var plaque = body.Child("inscription").Sized(height: 92);
        plaque.Painted(bronze);
        foreach (var x in (ReadOnlySpan<float>)[0, 1])
            foreach (var y in (ReadOnlySpan<float>)[0, 1])
                plaque.Child("rivet").Pinned(new(x, y), new(11), new(x == 0 ? 9 : -9, y == 0 ? 13 : -9)).Painted(rivet);
        inscription = plaque.Text("", Theme.OnColour(19, Colour.FromHex("5A3418")));
        inscription.Object.Filling(24);
        completedInfos = body.Column(column => collectionPanelLoreComponent = DecorationParts.Lore(column, column.Text("", Theme.Message), 92), Theme.Room, name: "story");
        uncompletedInfos = body.Column(column =>
        {
            uncompletedCollectionText = column.Text("", Theme.Message);
            collectionCompletedBar = column.ValueBar(Theme.Orange, Theme.OrangeBelow);
        }, Theme.Room, name: "progress");
        body.Row(row =>
        {
            row.ActionButton(Style.See, DecorationTexts.Of("to_the_set"), OpenCollection);
            goPinButton = row.ActionButton(Style.Go, DecorationTexts.Of("find_the_rest"), GoToMapPin);
        });
    }
}
