namespace Vantor.UI;

partial class PopupMainStatueView
{
    const float Width = 620;

    static readonly BoxStyle
        bronze = new()
        {
            Fill = Colour.FromHex("C98A55"),
            FillBelow = Colour.FromHex("A8683A"),
            Radius = 14,
            Edge = 5,
            EdgeColour = Colour.FromHex("6E4224"),
            Gloss = 0.2f,
        },
        rivet = new() { Fill = Colour.FromHex("F0C38E"), FillBelow = Colour.FromHex("8C552F"), Radius = 40 };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("plaque").FillParent();
        var view = root.Add<PopupMainStatueView>();
        var window = root.Child("window").FillParent();
        BuildingMenuParts.CloseOnCityTap(window, view.Close);
        var panel = window.Panel("", view.FillPanel, Width, close: view.Close);
        panel.Rect!.PlaceAt(new(1, 0.5f), new(Width, 200), new(-Theme.SpacingXL, -Theme.SpacingL));
        view.statueName = panel.Find("title")!.Get<Text>()!;
        var transition = root.AddWindowTransition(window, panel).AddSounds();
        return root.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPages.MainStatue];
            page.transitions = [transition];
        });
    }

    void FillPanel(SceneObject body)
    {
        var plaque = body.Child("inscription").SetSize(height: 92);
        plaque.AddBackground(bronze);
        foreach (var x in (ReadOnlySpan<float>)[0, 1])
            foreach (var y in (ReadOnlySpan<float>)[0, 1])
                plaque.Child("rivet").PinAt(new(x, y), new(11), new(x == 0 ? 9 : -9, y == 0 ? 13 : -9)).AddBackground(rivet);
        inscription = plaque.Text("", Theme.TextOnColour(19, Colour.FromHex("5A3418")));
        inscription.Object.FillParent(24);
        completedInfos = body.Column(column => collectionPanelLoreComponent = StatuePopupParts.CollectionStory(column, column.Text("", Theme.Message), 92),
            Theme.SpacingM, name: "story");
        uncompletedInfos = body.Column(column =>
        {
            uncompletedCollectionText = column.Text("", Theme.Message);
            collectionCompletedBar = column.ValueBar(Theme.Orange, Theme.OrangeBelow);
        }, Theme.SpacingM, name: "progress");
        body.Row(row =>
        {
            row.ActionButton(ButtonStyle.See, DecorationTexts.Of("to_the_set"), OpenCollection);
            goPinButton = row.ActionButton(ButtonStyle.Go, DecorationTexts.Of("find_the_rest"), GoToMapPin);
        });
    }
}
