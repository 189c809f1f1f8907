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

        (var panel, view.statueName) = StatuePopupElementFactory.AddPanelBesideBuilding(window, view.BuildContent, PanelWidth, close: view.Close);
        var transition = root.AddWindowTransition(fadingWindow: window, growingPanel: panel, isPanelOpaque: true).AddWindowSounds();
        return root.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPageNames.MonumentInfo];
            page.transitions = [transition];
        });
    }

    /// <summary>Builds the plaque, below it the story or the progress, and the buttons that lead to the collection and to the map.</summary>
    void BuildContent(SceneObject body)
    {
        BuildPlaque(body);

        // shown if the monument is complete
        completedInfos = body.AddColumn(spacing: Theme.SpacingM, name: "story");
        var storyText = completedInfos.AddEmptyText(Theme.Message);
        collectionPanelLoreComponent = StatuePopupElementFactory.AddCollectionLore(completedInfos, storyText, itemCardWidth: 92);

        // shown if items are missing
        uncompletedInfos = body.AddColumn(spacing: Theme.SpacingM, name: "progress");
        uncompletedCollectionText = uncompletedInfos.AddEmptyText(Theme.Message);
        collectionCompletedBar = uncompletedInfos.AddProgressBarWithText(Theme.Orange, Theme.OrangeBottom);

        var buttonRow = body.AddRow();
        buttonRow.AddActionButton(ButtonStyle.Navigation, DecorationTexts.GetLocalizedText("to_the_set"), OpenCollection);
        goPinButton = buttonRow.AddActionButton(ButtonStyle.Accent, DecorationTexts.GetLocalizedText("find_the_rest"), GoToMapPin);
    }

    /// <summary>Builds the bronze plaque with the monument's inscription.</summary>
    void BuildPlaque(SceneObject body)
    {
        var plaque = body.AddChild("inscription").SetSize(height: 92);
        plaque.AddBackground(plaqueStyle);

        // the lower rivets are further from the border, because the plaque has a thick edge at the bottom
        const float distance = 9, distanceFromBottom = 13;
        AddRivet(plaque, Anchor.BottomLeft, offset: new(distance, distanceFromBottom));
        AddRivet(plaque, Anchor.TopLeft, offset: new(distance, -distance));
        AddRivet(plaque, Anchor.BottomRight, offset: new(-distance, distanceFromBottom));
        AddRivet(plaque, Anchor.TopRight, offset: new(-distance, -distance));

        inscriptionText = plaque.AddEmptyText(Theme.CreateTextOnColour(19, Colour.FromHex("5A3418")));
        inscriptionText.FillParent(margin: 24);
    }

    static void AddRivet(SceneObject plaque, Vector2 corner, Vector2 offset) =>
        plaque.AddChild("rivet").PinAt(corner, size: new(11), offset).AddBackground(rivetStyle);
}
