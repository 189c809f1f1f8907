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

    static readonly Template<UIItemCard> card = new("item reward", static parent =>
    {
        var one = parent.ItemCard();
        one.Object.Sized(ItemCards.CellSize.X, ItemCards.CellSize.Y);
        return one;
    });

    /// <summary>Creates the view that reacts to events. It lies above the pages of all scenes.</summary>
    public static RewardsView Create(SceneObject layer)
    {
        var home = layer.Child("rewards").Filling();
        home.SetActive(false);
        var view = home.Add<RewardsView>(view =>
        {
            view.listenEvents = true;
            view.presentItemsSeparately = true;
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Night);
            view.FillBoxes(window.Child("boxes").Filling());
            view.FillPage(window.Child("first page").Filling());
            view.reasonText = window.Text("", Theme.OnColour(28, Theme.Ink) with { Wraps = false });
            view.reasonText.Object.Pinned(new(0.5f, 1), new(Width, 40), new(0, -Theme.Wide));
            view.rewardViewTransition = home.Appearing(window, window.Find("first page")!);
        });
        home.SetActive(true);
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
        boxAnimationPanelTransition = panel.Fading();
    }

    protected void FillPage(SceneObject page)
    {
        var column = page.Column(null, Theme.Room, name: "gains");
        column.Get<ColumnGroup>()!.Stretches = false;
        column.Get<ColumnGroup>()!.Alignment = new(0.5f);
        column.Rect!.At(new(0.5f), new(Width, 640));
        var box = column.Child("box").Sized(Shown, Shown);
        box.Rays(shine);
        boxImage = box.Picture(null, Shown);
        boxImage.Object.Filling();
        column.Text(new LocalizedText(Texts.Gains, "you_got"), Theme.OnColour(34, Theme.OrangeEdge) with { Wraps = false }).Object.Sized(Width, 48);
        rewardsGroup = column.RewardCells(Width, Larger, out rewardsBuildingView);
        itemRewardsGroup = column.Row(null, Theme.Room, name: "finds").Sized(Width, ItemCards.CellSize.Y);
        itemRewardsGroup.Get<RowGroup>()!.Alignment = new(0.5f);
        itemRewardsGroup.Get<RowGroup>()!.Stretches = false;
        itemRewardsParent = itemRewardsGroup;
        itemRewardCellPrefab = card;
        findsFollow = column.Text(new LocalizedText(Texts.Gains, "finds_follow"), Theme.OnColour(20, Theme.Ink) with { Wraps = false }).Object.Sized(Width, 28);
        var next = column.ActionButton(Style.Go, new LocalizedText(Texts.Gains, "continue"), CloseFirstPage, 280).OnEnter();
        // added at once, so that the back key doesn't leave the game while the box is still opening
        page.Parent!.Add<BackButtonUI>(back => back.button = next.button);
        rewardsPanelTransition = page.Popping();
    }
}
