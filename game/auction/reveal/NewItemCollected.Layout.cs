namespace Vantor.UI;

partial class NewItemCollected
{
    const int RayCount = 14;
    const float RayLength = 1500, GuesserSize = 330, MysteryBoxSize = 150;

    /// <summary>The sizes of an item and a closed box, and how far the box is above the middle. The flaps of the open box and the item above it must stay below
    /// the panel with the value of the collected items.</summary>
    const float ModelSize = 380, BoxSize = 360, BoxOffset = -130;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("new_item").FillParent();
        return root.Add<NewItemCollected>(view =>
        {
            var layer = root.AddChild("layer").FillParent();
            layer.Add<TallWindowLayer>();
            var window = layer.AddChild("window").FillParent();
            view.BuildWindow(window);
            var transition = window.AddFadeTransition();
            view.uiPage = root.Add<UIPage>(page => page.transitions = [transition]);
            view.opaqueLayer = layer.AddChild("opaque").FillParent();
            view.opaqueLayer.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        }).uiPage;
    }

    void BuildWindow(SceneObject window)
    {
        AddVeil(window);
        discoverySplashAnimator = BuildRays(window);

        // the box is built before the item, so that an item that rises out of the box is drawn in front of it
        BuildBox(window);
        BuildStorageSign(window);
        BuildMysteryBox(window);
        BuildItem(window);

        tapButton = window.Add<Button>();
        tapButton.Clicked.Add(Continue);
        window.Add<EnterKeyShortcut>(enterKey => enterKey.button = tapButton);

        var skipLabel = new LocalizedText(TextTables.Auction, "skip");
        skipButton = window.AddActionButton(ButtonStyle.Secondary, skipLabel, SkipAll, width: 180, height: 54, "skip all").Object;
        skipButton.PinAt(Anchor.BottomRight, size: new(180, 54), offset: new(-Theme.SpacingXL, Theme.SpacingXL));
        tapHint = window.AddText(new LocalizedText(TextTables.Auction, "tap_on"), Theme.TextOnPicture with { FontSize = 18 }).Object;
        tapHint.PinAt(Anchor.Bottom, size: new(400, 28), offset: new(0, 16));
    }

    /// <summary>Adds the dark background of this page.</summary>
    static void AddVeil(SceneObject parent)
    {
        var style = Theme.CurtainNight with { FillColour = Colour.FromHex("1D2B45E0"), GradientBottomColour = Colour.FromHex("0C1424F0") };
        var veil = parent.AddChild("veil").FillParent();
        veil.Add<BoxGraphic>(shape => shape.Style = style);
    }

    /// <summary>Builds the page that presents the contents of mystery boxes. It is drawn in front of all scenes.</summary>
    public static void BuildForMysteryBoxes(SceneObject owner)
    {
        var page = Build(Canvas.Create("finds of boxes", PersistentSystems.RewardsSortOrder + 1, owner).Object);
        page.SetPageOff();
        var view = page.Object.Get<NewItemCollected>()!;
        view.isForMysteryBoxes = true;
        view.storageSign.SetActive(true);

        // the player still sees the open mystery box when the first item begins to rise out of it
        page.Object.Find("window")!.Get<CanvasGroupTransition>()!.enterDelay = 0.1f;

        // the back key continues with the next item, like a tap
        view.tapButton.Object.Add<BackButtonUI>(back => back.button = view.tapButton);
    }

    void BuildStorageSign(SceneObject window)
    {
        const float size = 84;
        storageSign = window.AddChild("storage").PinAt(Anchor.TopRight, size: new(size), offset: new(-Theme.SpacingXL, -Theme.SpacingL));
        storageSign.AddBackground(Theme.Pill with { CornerRadius = size / 2 });
        storageSign.AddIcon("inventory", size * 0.7f).PinAt(Anchor.Centre, size: new(size * 0.7f));
        storageSign.SetActive(false);
    }

    /// <summary>Builds the picture of the open mystery box out of which the items come. It is hidden in auctions.</summary>
    void BuildMysteryBox(SceneObject window)
    {
        mysteryBoxImage = window.AddEmptyPicture(MysteryBoxSize);
        const float half = MysteryBoxSize / 2;
        mysteryBoxImage.PinAt(Anchor.TopLeft, size: new(MysteryBoxSize), offset: new(Theme.SpacingXL + half, -Theme.SpacingL - half));

        // the box moves and changes its size around its middle
        mysteryBoxImage.Rect.Pivot = new(0.5f);
        mysteryBoxImage.Object.SetActive(false);
    }

    /// <summary>Builds the model of the presented item, the facts about it, and the tip of a character.</summary>
    void BuildItem(SceneObject window)
    {
        ItemStage = window.AddChild("stage").PinAt(Anchor.Centre, size: new(ModelSize), offset: new(0, ItemHeight));
        var model = ItemStage.AddTurningItemModel(ModelSize);

        // from top to bottom: the name, a row with the rarity and the collection, and the price
        var facts = window.AddChild("facts").PinAt(Anchor.Bottom, size: new(620, 170), offset: new(0, 54));
        var nameText = facts.AddEmptyText(Theme.CreateTextOnColour(size: 36, Theme.DarkBrown) with { Wraps = false });
        nameText.PinAt(Anchor.Top, size: new(620, 48));
        var signsRow = facts.AddRow(spacing: Theme.SpacingXS, name: "signs").AlignChildren(Anchor.Centre);
        signsRow.PinAt(Anchor.Top, size: new(620, 34), offset: new(0, -52));
        var rarityText = BuildRaritySign(signsRow);
        (collectionContent, collectionsTxt) = BuildCollectionSign(signsRow);
        var priceText = facts.AddEmptyText(Theme.CreateTextOnColour(size: 42, Theme.OrangeEdge) with { Wraps = false });
        priceText.PinAt(Anchor.Top, size: new(400, 56), offset: new(0, -96));

        // doesn't belong to the facts, because they grow while the coins begin to rise
        coinSource = window.AddChild("coins").PinAt(Anchor.Bottom, size: new(10), offset: new(0, 95));

        var newTag = BuildNewTag(ItemStage);
        uiItemCard = window.Add<UIItemCard>(card =>
        {
            card.txtName = nameText;
            card.txtRarity = rarityText;
            card.txtPrice = priceText;
            card.txtCollections = collectionsTxt;
            card.item3DUI = model;
            card.newNotification = newTag;
            card.colorRarity = true;
        });
        itemInfoTransition = facts.AddScaleTransition();
        BuildCharacterTip(window);
    }

    /// <summary>Builds the sign with the item's rarity, and returns its text.</summary>
    static Text BuildRaritySign(SceneObject signsRow)
    {
        var sign = signsRow.AddChild("rarity").SetSize(width: 160, height: 34);
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        var text = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 18 });
        text.FillParent(Theme.SpacingXS);
        return text;
    }

    /// <summary>Builds the sign with the name of the item's collection.</summary>
    static (SceneObject Sign, Text Text) BuildCollectionSign(SceneObject signsRow)
    {
        var sign = signsRow.AddChild("collection").SetSize(width: 290, height: 34);
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.Teal });
        var text = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 17 });
        text.FillParent(Theme.SpacingXS);
        return (sign, text);
    }

    /// <summary>Builds the tilted sign that marks an item of a new kind.</summary>
    static SceneObject BuildNewTag(SceneObject stage)
    {
        var tag = stage.AddChild("new").PinAt(Anchor.Centre, size: new(110, 44), offset: new(190, 150));
        tag.LocalEulerAngles = new(0, 0, -10);
        tag.Add<BoxGraphic>(static shape => shape.Style = Theme.OrangeSign);
        tag.AddText(new LocalizedText(TextTables.Auction, "new"), Theme.CreateTextOnColour(size: 22, Theme.OrangeEdge)).FillParent();
        return tag;
    }

    /// <summary>Builds the portrait and the speech balloon of a character who can do something with the item.</summary>
    void BuildCharacterTip(SceneObject window)
    {
        var tip = window.AddChild("tip").PinAt(Anchor.BottomLeft, size: new(330, 150), offset: new(Theme.SpacingL, 0));

        // in a tall window, the facts about the item fill the whole width
        tip.Add<TallWindowShift>(static shift => shift.Way = new(0, 240));
        tooltipCharacter = tip.AddEmptyCharacter(size: 130);
        tooltipCharacter.PinAt(Anchor.BottomLeft, size: new(130));

        var balloon = tip.AddChild("balloon").PinAt(Anchor.TopRight, size: new(214, 92));
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 24, EdgeHeight = 0 });
        characterTooltipText = balloon.AddEmptyText(Theme.Body with { FontSize = 16, Align = TextAlign.Centre });
        characterTooltipText.FillParent(Theme.SpacingS);
        characterTooltipTransition = tip.AddScaleTransition();
    }

    /// <summary>Builds the box that is opened in front of the player, and the portraits of those who can comment on it: the player and a rival.</summary>
    void BuildBox(SceneObject window)
    {
        BoxStage = window.AddChild("box").PinAt(Anchor.Centre, size: new(BoxSize), offset: new(0, BoxOffset));
        var place = BoxStage.AddChild("place").FillParent();
        AddBoxModel(place);
        BoxTransition = place.AddScaleTransition();

        BuildPlayerRemark(window);
        BuildRivalRemark(window);
    }

    /// <summary>Adds the picture of the box, which gets its model when it is shown.</summary>
    void AddBoxModel(SceneObject place)
    {
        // half the size of the closed box stays free on each side, because the lid needs space when it opens
        const float margin = 0.5f, pictureSize = BoxSize * (1 + 2 * margin), texturePixelsPerUnit = 1.5f;

        boxModel = place.AddSwingingModel(modelName: "", pictureSize, swingDegreesPerSecond: 0);
        boxModel.PinAt(Anchor.Centre, size: new(pictureSize));
        boxModel.Margin = margin;
        boxModel.TextureSize = (int)(pictureSize * texturePixelsPerUnit);
    }

    /// <summary>Builds the player's portrait, with a speech balloon above it.</summary>
    void BuildPlayerRemark(SceneObject window)
    {
        var remark = window.AddChild("phrase").PinAt(Anchor.BottomLeft, size: new(GuesserSize, GuesserSize + 100), offset: new(Theme.SpacingL, 0));
        RemarkPortrait = remark.AddEmptyPicture(GuesserSize);
        RemarkPortrait.PinAt(Anchor.BottomLeft, size: new(GuesserSize));

        var balloon = remark.AddChild("words").PinAt(Anchor.Top, size: new(GuesserSize, 92));
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 30, EdgeHeight = 0 });
        boxPhraseText = balloon.AddEmptyText(Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
        boxPhraseText.FillParent(Theme.SpacingM);
        playerBoxPhraseTransition = remark.AddScaleTransition();
    }

    /// <summary>Builds the portrait of the rival who has won the items, with the rival's name and a speech balloon.</summary>
    void BuildRivalRemark(SceneObject window)
    {
        // the portrait gets the index of a rival when one has won
        const int noRivalYet = -1;
        botThumb = UIBidderThumb.Build(window, bidderIndex: noRivalYet, exitDirection: -1, "winner");
        botThumb.IsOnlyPicture = true;

        var portraitFrame = botThumb.Frame;
        var nameSign = portraitFrame.AddChild("name").PinAt(Anchor.Bottom, size: new(170, 34), offset: new(0, -44));
        nameSign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        winnerText = nameSign.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        winnerText.FillParent(Theme.SpacingXS);

        var balloons = portraitFrame.AddChild("balloons").FillParent();
        balloonAbove = UIAuctionDialogView.BuildBidderBalloon(balloons, SpeechBalloonTailSide.Down);
        balloonOnLeft = UIAuctionDialogView.BuildBidderBalloon(balloons, SpeechBalloonTailSide.Right);
        balloonOnLeft.PlaceBesidePortrait();

        // "ShowWinner" chooses one of the two balloons for each rival. This transition shows and hides both
        botDialog = balloonAbove;
        botBoxPhraseTransition = balloons.AddFadeTransition();
        portraitFrame.SetActive(false);
    }

    /// <summary>Builds rays of light in the colour of an item's rarity, which burst out and then turn.</summary>
    Animator BuildRays(SceneObject window)
    {
        var rays = window.AddChild("rays").PinAt(Anchor.Centre, size: new(10), offset: new(0, 50));
        rays.Add<CachedUiLayer>();
        raysGroup = rays.Add<CanvasGroup>();
        var glow = rays.AddIcon("glow", 900);
        glow.PinAt(Anchor.Centre, size: new(900));

        var beams = AddBeams(rays);
        rays.Add<AutoRotate>(static turning =>
        {
            turning.rotation = Vector3.UnitZ;
            turning.speed = 14;
        });

        var animator = window.Add<Animator>().AddState(new(NoRays) { OnEntered = () => rays.SetActive(false) });
        var sizeBefore = 0f;
        foreach (var (rarity, animation) in rayAnimations)
            AddBurst(rarity, animation);
        return animator;

        // the rays of a rare item are larger than those of a common one
        void AddBurst(Rarity rarity, string animation)
        {
            var colour = Colour.Lerp(HelperConvertAndFormat.GetRarityColor(rarity), Colour.White, 0.3f);
            var size = 0.6f + 0.12f * (int)rarity;
            animator.AddState(new(animation, Seconds: 0.7f) { OnEntered = () => ShowRays(colour), ShowAtProgress = progress => ShowBurst(size, progress) });
        }

        void ShowRays(Colour colour)
        {
            // the rays of the previous item don't disappear, but change into those of the next one
            sizeBefore = rays.IsActiveSelf ? rays.LocalScale.X : 0;
            rays.SetActive(true);
            glow.Tint = colour.WithAlpha(0.9f);
            foreach (var beam in beams)
                beam.Tint = colour;
        }

        void ShowBurst(float size, float progress)
        {
            var overshoot = 0.5f * (1 - progress) * MathF.Sin(progress * MathF.PI);
            rays.LocalScale = new(float.Lerp(sizeBefore, size, Ease.BackOut.GetProgress(progress)) + size * overshoot);
        }
    }

    static Image[] AddBeams(SceneObject rays)
    {
        var beams = new Image[RayCount];
        for (var index = 0; index < RayCount; index++)
            beams[index] = AddBeam(rays, angle: index * 360f / RayCount);
        return beams;
    }

    /// <summary>Adds one ray: a narrow sector of a round glow.</summary>
    static Image AddBeam(SceneObject rays, float angle)
    {
        var beam = rays.AddIcon("glow", RayLength);
        beam.PinAt(Anchor.Centre, size: new(RayLength));
        beam.Object.LocalEulerAngles = new(0, 0, angle);
        beam.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };

        // the gaps between the rays are as wide as the rays
        beam.FillFraction = 0.5f / RayCount;
        return beam;
    }
}
