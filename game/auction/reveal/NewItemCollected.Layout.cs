namespace Vantor.UI;

partial class NewItemCollected
{
    const int RayCount = 14;
    const float RayLength = 1500, ModelSize = 400, BoxSize = 460, OpenLidScale = 2, GuesserSize = 330, WinnerScale = 1.35f;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("new_item").FillParent();
        return root.Add<NewItemCollected>(view =>
        {
            var window = root.AddChild("window").FillParent();
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape =>
                shape.Style = Theme.CurtainNight with { FillColour = Colour.FromHex("1D2B45E0"), GradientBottomColour = Colour.FromHex("0C1424F0") });
            view.discoverySplashAnimator = view.BuildRays(window);

            // the box is built before the item, so that an item that rises out of the box is drawn in front of it
            view.BuildBox(window);
            view.BuildItem(window);
            var tapButton = window.Add<Button>();
            tapButton.Clicked.Add(view.Close);
            window.Add<EnterKeyShortcut>(enter => enter.button = tapButton);
            view.skipButton = window.AddActionButton(ButtonStyle.Secondary,
                new LocalizedText(TextTables.Auction, "skip"), view.SkipAll, 180, 54, "skip all").Object
                .PinAt(Anchor.BottomRight, size: new(180, 54), offset: new(-Theme.SpacingXL, Theme.SpacingXL));
            view.tapHint = window.AddText(new LocalizedText(TextTables.Auction, "tap_on"), Theme.TextOnPicture with { FontSize = 18 }).Object
                .PinAt(Anchor.Bottom, size: new(400, 28), offset: new(0, 16));
            var transition = window.AddFadeTransition();
            view.uiPage = root.Add<UIPage>(page => page.transitions = [transition]);
        }).uiPage;
    }

    /// <summary>Builds another page of this type, which presents the contents of mystery boxes. It is drawn above all scenes.</summary>
    public static void BuildForMysteryBoxes(SceneObject owner)
    {
        var page = Build(Canvas.Create("finds of boxes", PersistentSystems.RewardsSortOrder + 1, owner).Object);
        page.SetPageOff();
        var view = page.Object.Get<NewItemCollected>()!;
        view.isForMysteryBoxes = true;
        var window = page.Object.Find("window")!;
        window.Add<BackButtonUI>(back => back.button = window.Get<Button>()!);
    }

    void BuildItem(SceneObject window)
    {
        var stage = window.AddChild("stage").PinAt(Anchor.Centre, size: new(ModelSize), offset: new(0, ItemHeight));
        itemRenderTexture = stage;
        var model = stage.AddTurningItemModel(ModelSize);
        var facts = window.AddChild("facts").PinAt(Anchor.Bottom, size: new(620, 170), offset: new(0, 54));
        var title = facts.AddEmptyText(Theme.CreateTextOnColour(36, Theme.DarkBrown) with { Wraps = false });
        title.PinAt(Anchor.Top, size: new(620, 48));
        var signsRow = facts.AddRow(spacing: Theme.SpacingXS, name: "signs").AlignChildren(Anchor.Centre)
            .PinAt(Anchor.Top, size: new(620, 34), offset: new(0, -52));
        var rarityBox = signsRow.AddChild("rarity").SetSize(160, 34);
        rarityBox.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        var rarity = rarityBox.AddEmptyText(Theme.TextOnGlass with { FontSize = 18 });
        rarity.FillParent(Theme.SpacingXS);
        collectionContent = signsRow.AddChild("collection").SetSize(290, 34);
        collectionContent.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.Teal });
        collectionsTxt = collectionContent.AddEmptyText(Theme.TextOnGlass with { FontSize = 17 });
        collectionsTxt.FillParent(Theme.SpacingXS);
        var price = facts.AddEmptyText(Theme.CreateTextOnColour(42, Theme.OrangeEdge) with { Wraps = false });
        price.PinAt(Anchor.Top, size: new(400, 56), offset: new(0, -96));
        var newTag = stage.AddChild("new").PinAt(Anchor.Centre, size: new(110, 44), offset: new(190, 150));
        newTag.LocalEulerAngles = new(0, 0, -10);
        newTag.Add<BoxGraphic>(static shape => shape.Style = Theme.ReachedStop);
        newTag.AddText(new LocalizedText(TextTables.Auction, "new"), Theme.CreateTextOnColour(22, Theme.OrangeEdge)).FillParent();
        uiItemCard = window.Add<UIItemCard>(card =>
        {
            card.txtName = title;
            card.txtRarity = rarity;
            card.txtPrice = price;
            card.txtCollections = collectionsTxt;
            card.item3DUI = model;
            card.newNotification = newTag;
            card.colorRarity = true;
        });
        itemInfoTransition = facts.AddScaleTransition();
        var tip = window.AddChild("tip").PinAt(Anchor.BottomLeft, size: new(330, 150), offset: new(Theme.SpacingL, 0));
        tooltipCharacter = tip.AddCharacter(CharacterType.NONE, size: 130);
        tooltipCharacter.onAwake = false;
        tooltipCharacter.PinAt(Anchor.BottomLeft, size: new(130));
        var balloon = tip.AddChild("balloon").PinAt(Anchor.TopRight, size: new(214, 92));
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 24, EdgeHeight = 0 });
        characterTooltipText = balloon.AddEmptyText(Theme.Body with { FontSize = 16, Align = TextAlign.Centre });
        characterTooltipText.FillParent(Theme.SpacingS);
        characterTooltipTransition = tip.AddScaleTransition();
    }

    void BuildBox(SceneObject window)
    {
        var boxPlace = window.AddChild("box").PinAt(Anchor.Centre, size: new(BoxSize), offset: new(0, -84));
        boxRenderTexture = boxPlace;
        var place = boxPlace.AddChild("place").FillParent();
        boxModel = place.AddSwingingModel("", BoxSize, swingDegreesPerSecond: 0);

        // the picture is larger than the closed box, because the open lid needs more space
        boxModel.TextureSize = (int)(BoxSize * 1.5f * OpenLidScale);
        boxModel.Margin = (OpenLidScale - 1) / 2;
        boxModel.FillParent(BoxSize * (1 - OpenLidScale) / 2);
        centerItemTransition = place.AddScaleTransition();
        var guesser = window.AddChild("phrase").PinAt(Anchor.BottomLeft, size: new(GuesserSize, GuesserSize + 100), offset: new(Theme.SpacingL, 0));
        boxPhraseEmoji = guesser.AddEmptyPicture(GuesserSize);
        boxPhraseEmoji.PinAt(Anchor.BottomLeft, size: new(GuesserSize));
        var balloonBox = guesser.AddChild("words").PinAt(Anchor.Top, size: new(GuesserSize, 92));
        balloonBox.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 30, EdgeHeight = 0 });
        boxPhraseText = balloonBox.AddEmptyText(Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
        boxPhraseText.FillParent(Theme.SpacingM);
        playerBoxPhraseTransition = guesser.AddScaleTransition();
        botThumb = UIBidderThumb.Build(window, -1, -1, "winner");
        botThumb.isKickPage = true;
        var winnerFrame = botThumb.Object.Parent!.PinAt(Anchor.Left, size: new(UIBidderThumb.PortraitSize), offset: new(Theme.SpacingXL, 20));
        winnerFrame.LocalScale = new(WinnerScale);
        var name = winnerFrame.AddChild("name").PinAt(Anchor.Bottom, size: new(150, 30), offset: new(0, -38));
        name.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        winnerText = name.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        winnerText.FillParent(Theme.SpacingXS);
        var balloon = winnerFrame.AddChild("balloon").FillParent();
        botDialog = UIAuctionDialogView.BuildBidderBalloon(balloon, SpeechBalloonTailSide.Left);
        botDialog.Rect.PlaceAtAnchor(new(1, 0.62f), new(4), new(6, 0));
        botBoxPhraseTransition = balloon.AddFadeTransition();
        winnerFrame.SetActive(false);
    }

    /// <summary>Builds rays of light in the colour of an item's rarity, which burst out and then turn.</summary>
    Animator BuildRays(SceneObject window)
    {
        var rays = window.AddChild("rays").PinAt(Anchor.Centre, size: new(10), offset: new(0, 50));
        rays.Add<CachedUiLayer>();
        raysGroup = rays.Add<CanvasGroup>();
        var glow = rays.AddIcon("glow", 900);
        glow.PinAt(Anchor.Centre, size: new(900));
        Image[] beams = [.. Enumerable.Range(0, RayCount).Select(ray =>
        {
            var beam = rays.AddIcon("glow", RayLength);
            beam.PinAt(Anchor.Centre, size: new(RayLength));
            beam.Object.LocalEulerAngles = new(0, 0, ray * 360f / RayCount);
            beam.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
            beam.FillFraction = 0.5f / RayCount;
            return beam;
        })];
        rays.Add<AutoRotate>(static light =>
        {
            light.rotation = Vector3.UnitZ;
            light.speed = 14;
        });
        var animator = window.Add<Animator>().AddState(new("reset") { OnEntered = () => rays.SetActive(false) });
        foreach (var (rarity, trigger) in rayTriggers)
        {
            var colour = Colour.Lerp(HelperConvertAndFormat.GetRarityColor(rarity), Colour.White, 0.3f);
            var size = 0.6f + 0.12f * (int)rarity;
            animator.AddState(new(trigger, 0.7f)
            {
                OnEntered = () =>
                {
                    rays.SetActive(true);
                    glow.Tint = colour.WithAlpha(0.9f);
                    Array.ForEach(beams, beam => beam.Tint = colour);
                },
                ShowAtProgress = progress => rays.LocalScale =
                    new(size * (Ease.BackOut.GetProgress(progress) + 0.5f * (1 - progress) * MathF.Sin(progress * MathF.PI))),
            }).AddTransition(null, trigger, self => self.HasTrigger(trigger));
        }
        return animator.AddTransition(null, "reset", static self => self.HasTrigger("reset"));
    }
}
