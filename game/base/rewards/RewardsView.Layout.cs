namespace Vantor.UI;

partial class RewardsView
{
    const float BoxSize = 470, Shown = 190, Width = 1120, Larger = 1.25f;

    static readonly Colour shine = Colour.FromHex("FFE9B0");

    static readonly (string Model, string Light, AudioList Sound)[] boxKinds =
    [
        ("mysterybox-1", "FFC07A", AudioList.BOX_OPEN_BRONZE),
        ("mysterybox-2", "BFEAFF", AudioList.BOX_OPEN_SILVER),
        ("mysterybox-3", "FFE27A", AudioList.BOX_OPEN_GOLD),
    ];

    static readonly PooledTemplate<UIItemCard> card = new("item reward", static parent =>
    {
        var itemCard = parent.ItemCard();
        itemCard.Object.SetSize(ItemCardFactory.CellSize.X, ItemCardFactory.CellSize.Y);
        return itemCard;
    });

    /// <summary>Creates the view that reacts to events. It lies above the pages of all scenes.</summary>
    public static RewardsView Create(SceneObject layer)
    {
        var viewObject = layer.Child("rewards").FillParent();
        viewObject.SetActive(false);
        var view = viewObject.Add<RewardsView>(view =>
        {
            view.listenEvents = true;
            view.presentItemsSeparately = true;
            var window = viewObject.Child("window").FillParent();
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Night);
            view.FillBoxes(window.Child("boxes").FillParent());
            view.FillPage(window.Child("first page").FillParent());
            view.reasonText = window.Text("", Theme.TextOnColour(28, Theme.Ink) with { Wraps = false });
            view.reasonText.Object.PinAt(new(0.5f, 1), new(Width, 40), new(0, -Theme.SpacingL));
            view.rewardViewTransition = viewObject.AddWindowTransition(window, window.Find("first page")!);
        });
        viewObject.SetActive(true);
        return view;
    }

    protected void FillBoxes(SceneObject panel)
    {
        panel.Rays(shine);
        foreach (var (model, light, clip) in boxKinds)
        {
            boxAnimators[$"{model}_icon"] = MysteryBoxModel.Build(panel, model, Colour.FromHex(light), BoxSize);
            boxSounds[$"{model}_icon"] = new() { audioClip = clip };
        }
        boxAnimationPanelTransition = panel.AddFadeTransition();
    }

    protected void FillPage(SceneObject page)
    {
        var column = page.Column(null, Theme.SpacingM, name: "gains");
        column.Get<ColumnLayout>()!.StretchesChildren = false;
        column.Get<ColumnLayout>()!.Alignment = new(0.5f);
        column.Rect!.PlaceAt(new(0.5f), new(Width, 640));
        var box = column.Child("box").SetSize(Shown, Shown);
        box.Rays(shine);
        boxImage = box.Picture(null, Shown);
        boxImage.Object.FillParent();
        column.Text(new LocalizedText(Texts.Gains, "you_got"), Theme.TextOnColour(34, Theme.OrangeEdge) with { Wraps = false }).Object.SetSize(Width, 48);
        rewardsGroup = column.RewardCells(Width, Larger, out rewardsBuildingView);
        itemRewardsGroup = column.Row(null, Theme.SpacingM, name: "finds").SetSize(Width, ItemCardFactory.CellSize.Y);
        itemRewardsGroup.Get<RowLayout>()!.Alignment = new(0.5f);
        itemRewardsGroup.Get<RowLayout>()!.StretchesChildren = false;
        itemRewardsParent = itemRewardsGroup;
        itemRewardCellPrefab = card;
        itemsFollowHint = column.Text(new LocalizedText(Texts.Gains, "finds_follow"), Theme.TextOnColour(20, Theme.Ink) with { Wraps = false }).Object
            .SetSize(Width, 28);
        var next = column.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Gains, "continue"), CloseFirstPage, 280).PressOnEnter();
        // added at once, so that the back key doesn't leave the game while the box is still opening
        page.Parent!.Add<BackButtonUI>(back => back.button = next.button);
        rewardsPanelTransition = page.AddScaleTransition();
    }
}
