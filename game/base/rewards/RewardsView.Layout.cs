namespace Vantor.UI;

partial class RewardsView
{
    const float BoxSize = 470, BoxImageSize = 190, ContentWidth = 1120, CellScale = 1.25f;

    static readonly Colour rayColour = Colour.FromHex("FFE9B0");

    /// <summary>The models of the mystery boxes, each with the colour of its light and its sound.</summary>
    static readonly (string Model, string Light, AudioList Sound)[] boxTypes =
    [
        ("mysterybox-1", "FFC07A", AudioList.BOX_OPEN_BRONZE),
        ("mysterybox-2", "BFEAFF", AudioList.BOX_OPEN_SILVER),
        ("mysterybox-3", "FFE27A", AudioList.BOX_OPEN_GOLD),
    ];

    static readonly PooledTemplate<UIItemCard> itemCardTemplate = new("item reward", static parent =>
    {
        var itemCard = parent.AddItemCard();
        itemCard.Object.SetSize(ItemCardFactory.SmallCardSize.X, ItemCardFactory.SmallCardSize.Y);
        return itemCard;
    });

    /// <summary>Creates the view that opens when a TriggerRewardBox event is sent. It lies above the pages of all scenes.</summary>
    public static RewardsView Create(SceneObject layer)
    {
        var viewObject = layer.AddChild("rewards").FillParent();

        // the view stays inactive until all its parts exist
        viewObject.SetActive(false);
        var view = viewObject.Add<RewardsView>(view =>
        {
            view.listenEvents = true;
            view.presentItemsSeparately = true;
            view.BuildWindow();
        });
        viewObject.SetActive(true);
        return view;
    }

    void BuildWindow()
    {
        var window = Object.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);
        BuildBoxes(AddLayer(window, "boxes"));
        var gains = BuildRewardsPage(AddLayer(window, "rewards page"));

        reasonText = window.AddEmptyText(Theme.CreateTextOnColour(28, Theme.DarkBrown) with { Wraps = false });
        reasonText.PinAt(Anchor.Top, size: new(ContentWidth, 40), offset: new(0, -Theme.SpacingL));
        rewardViewTransition = Object.AddWindowTransition(window, gains);
    }

    /// <summary>Adds a layer that fills the window. Its content is larger in a tall window.</summary>
    static SceneObject AddLayer(SceneObject window, string name)
    {
        var layer = window.AddChild(name).FillParent();
        layer.Add<TallWindowLayer>();
        return layer;
    }

    /// <summary>Creates the animated models of all mystery boxes. Only one of them is shown at a time.</summary>
    protected void BuildBoxes(SceneObject panel)
    {
        // all rays have the same parent, which moves them together
        var rays = panel.AddLightRays(rayColour);
        boxRays = rays[0].Object.Parent;

        foreach (var (model, light, sound) in boxTypes)
        {
            var iconId = $"{model}_icon";
            boxAnimators[iconId] = AnimatedMysteryBox.Build(panel, model, Colour.FromHex(light), BoxSize);
            boxSounds[iconId] = new() { audioClip = sound };
        }

        // AddFadeTransition creates a fade, and a transition that shows a still picture of the panel while it fades out. Use only the fade, because the
        // open box moves to the rewards page at this time
        boxAnimationPanelTransition = panel.AddFadeTransition();
        var fade = panel.Get<CanvasGroupTransition>()!;
        boxAnimationPanelTransition.groups = [fade];

        // the panel fades out when the box has arrived there
        fade.exitDelay = BoxMoveSeconds;
    }

    /// <summary>Creates the page that shows the received amounts, below a picture of the open mystery box.</summary>
    /// <returns>The content, which can grow together with the window. The page itself fades in when the mystery box is open.</returns>
    protected SceneObject BuildRewardsPage(SceneObject page)
    {
        var column = page.AddColumn(spacing: Theme.SpacingM, name: "gains");
        column.AlignChildren(Anchor.Centre);
        column.Rect!.PlaceAtAnchor(new(0.5f), new(ContentWidth, 640));

        AddBoxImage(column);
        AddLine(column, "you_got", Theme.CreateTextOnColour(34, Theme.OrangeEdge), height: 48);
        rewardsGroup = column.AddRewardCells(ContentWidth, CellScale, out rewardsBuildingView);
        foreach (var cell in rewardsBuildingView)
            cell.Object.Add<CachedUiLayer>();
        AddRowForItemCards(column);

        var continueText = new LocalizedText(TextTables.Rewards, "continue");
        var continueButton = column.AddActionButton(ButtonStyle.Accent, continueText, CloseRewardsPage, width: 280).PressOnEnterKey();

        // lets the back key press this button. The page itself is inactive while the mystery box opens, and the key would then leave the game. So the
        // component belongs to the page's parent
        page.Parent!.Add<BackButtonUI>(back => back.button = continueButton.button);

        // ShowRewardsPage delays this fade until the open box has arrived
        rewardsPanelTransition = page.AddFadeTransition();
        rewardsPageFade = page.Get<CanvasGroupTransition>()!;
        return column;
    }

    void AddBoxImage(SceneObject column)
    {
        var box = column.AddChild("box").SetSize(BoxImageSize, BoxImageSize);
        box.AddLightRays(rayColour);
        boxImage = box.AddEmptyPicture(BoxImageSize);
        boxImage.FillParent();
    }

    void AddRowForItemCards(SceneObject column)
    {
        itemRewardsGroup = column.AddRow(spacing: Theme.SpacingM, name: "finds").SetSize(ContentWidth, ItemCardFactory.SmallCardSize.Y);
        itemRewardsGroup.AlignChildren(Anchor.Centre);
        itemRewardsParent = itemRewardsGroup;
        itemRewardCellPrefab = itemCardTemplate;
    }

    static SceneObject AddLine(SceneObject column, string textKey, TextStyle style, float height)
    {
        var text = column.AddText(new LocalizedText(TextTables.Rewards, textKey), style with { Wraps = false });
        return text.Object.SetSize(ContentWidth, height);
    }
}
