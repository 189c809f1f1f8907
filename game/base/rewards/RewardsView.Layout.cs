namespace Vantor.UI;

partial class RewardsView
{
    const float BoxSize = 470, BoxImageSize = 190, ContentWidth = 1120, CellScale = 1.25f;

    static readonly Colour rayColour = Colour.FromHex("FFE9B0");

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
        viewObject.SetActive(false);
        var view = viewObject.Add<RewardsView>(view =>
        {
            view.listenEvents = true;
            view.presentItemsSeparately = true;
            var window = viewObject.AddChild("window").FillParent();
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);
            view.BuildBoxes(window.AddChild("boxes").FillParent());
            view.BuildFirstPage(window.AddChild("first page").FillParent());
            view.reasonText = window.AddEmptyText(Theme.CreateTextOnColour(28, Theme.DarkBrown) with { Wraps = false });
            view.reasonText.PinAt(Anchor.Top, size: new(ContentWidth, 40), offset: new(0, -Theme.SpacingL));
            view.rewardViewTransition = viewObject.AddWindowTransition(window, window.Find("first page")!);
        });
        viewObject.SetActive(true);
        return view;
    }

    protected void BuildBoxes(SceneObject panel)
    {
        panel.AddLightRays(rayColour);
        foreach (var (model, light, clip) in boxTypes)
        {
            boxAnimators[$"{model}_icon"] = AnimatedMysteryBox.Build(panel, model, Colour.FromHex(light), BoxSize);
            boxSounds[$"{model}_icon"] = new() { audioClip = clip };
        }
        boxAnimationPanelTransition = panel.AddFadeTransition();
    }

    protected void BuildFirstPage(SceneObject page)
    {
        var column = page.AddColumn(spacing: Theme.SpacingM, name: "gains");
        column.AlignChildren(Anchor.Centre);
        column.Rect!.PlaceAtAnchor(new(0.5f), new(ContentWidth, 640));
        var box = column.AddChild("box").SetSize(BoxImageSize, BoxImageSize);
        box.AddLightRays(rayColour);
        boxImage = box.AddEmptyPicture(BoxImageSize);
        boxImage.FillParent();
        column.AddText(new LocalizedText(TextTables.Rewards, "you_got"), Theme.CreateTextOnColour(34, Theme.OrangeEdge) with { Wraps = false }).Object
            .SetSize(ContentWidth, 48);
        rewardsGroup = column.AddRewardCells(ContentWidth, CellScale, out rewardsBuildingView);
        itemRewardsGroup = column.AddRow(spacing: Theme.SpacingM, name: "finds").SetSize(ContentWidth, ItemCardFactory.SmallCardSize.Y);
        itemRewardsGroup.AlignChildren(Anchor.Centre);
        itemRewardsParent = itemRewardsGroup;
        itemRewardCellPrefab = itemCardTemplate;
        itemsFollowHint = column.AddText(new LocalizedText(TextTables.Rewards, "finds_follow"),
            Theme.CreateTextOnColour(20, Theme.DarkBrown) with { Wraps = false }).Object
            .SetSize(ContentWidth, 28);
        var next = column.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Rewards, "continue"), CloseFirstPage, 280).PressOnEnterKey();

        // added immediately, so that the back key doesn't leave the game while the mystery box is still opening
        page.Parent!.Add<BackButtonUI>(back => back.button = next.button);
        rewardsPanelTransition = page.AddScaleTransition();
    }
}
