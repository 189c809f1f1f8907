namespace Vantor.UI;

partial class PopupMainStatueView
{
    const float PanelWidth = 620;

    static readonly BoxStyle
        plaqueStyle = new()
        {
            FillColour = Colour.FromHex("C98A55"),
            GradientBottomColour = Colour.FromHex("A8683A"),
            CornerRadius = 14,
            EdgeHeight = 5,
            EdgeColour = Colour.FromHex("6E4224"),
            GlossStrength = 0.2f,
        },
        rivetStyle = new() { FillColour = Colour.FromHex("F0C38E"), GradientBottomColour = Colour.FromHex("8C552F"), CornerRadius = 40 };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("plaque").FillParent();
        var view = root.Add<PopupMainStatueView>();
        var window = root.AddChild("window").FillParent();
        BuildingMenuPartFactory.AddInvisibleCloseButton(window, view.Close);
        var panel = window.AddPanel("", view.BuildContent, PanelWidth, close: view.Close);
        panel.Rect!.PlaceAtAnchor(new(1, 0.5f), new(PanelWidth, 200), new(-Theme.SpacingXL, -Theme.SpacingL));
        view.statueName = panel.Find("title")!.Get<Text>()!;
        var transition = root.AddWindowTransition(window, panel).AddWindowSounds();
        return root.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPageNames.MonumentInfo];
            page.transitions = [transition];
        });
    }

    void BuildContent(SceneObject body)
    {
        var plaque = body.AddChild("inscription").SetSize(height: 92);
        plaque.AddBackground(plaqueStyle);
        foreach (var x in (ReadOnlySpan<float>)[0, 1])
            foreach (var y in (ReadOnlySpan<float>)[0, 1])
                plaque.AddChild("rivet").PinAt(new(x, y), size: new(11), offset: new(x == 0 ? 9 : -9, y == 0 ? 13 : -9)).AddBackground(rivetStyle);
        inscriptionText = plaque.AddEmptyText(Theme.CreateTextOnColour(19, Colour.FromHex("5A3418")));
        inscriptionText.FillParent(24);
        completedInfos = body.AddColumn(
            column => collectionPanelLoreComponent = StatuePopupElementFactory.AddCollectionLore(column, column.AddEmptyText(Theme.Message), 92),
            Theme.SpacingM, name: "story");
        uncompletedInfos = body.AddColumn(column =>
        {
            uncompletedCollectionText = column.AddEmptyText(Theme.Message);
            collectionCompletedBar = column.AddProgressBarWithText(Theme.Orange, Theme.OrangeBottom);
        }, Theme.SpacingM, name: "progress");
        body.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Navigation, DecorationTexts.GetLocalizedText("to_the_set"), OpenCollection);
            goPinButton = row.AddActionButton(ButtonStyle.Accent, DecorationTexts.GetLocalizedText("find_the_rest"), GoToMapPin);
        });
    }
}
