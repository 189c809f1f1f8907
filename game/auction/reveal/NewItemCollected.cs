namespace Vantor.UI;

/// <summary>The kinds of remarks that characters make about a box while it is opened.</summary>
public enum BoxPhraseType
{
    OPENING = 0,
    COLLECTION = 1,
    RARE = 2,
    COMMON_EXPENSIVE = 3,
    COMMON_AVERAGE = 4,
    COMMON_CHEAP = 5,
}

/// <summary>
/// The page that presents items one at a time. Remarkable items get light in the colour of their rarity. If the items come from a box, the first one rises out
/// of it.
/// </summary>
public partial class NewItemCollected : Component
{
    const float BOT_DELAY = 1, GuessSeconds = 0.5f, LidSeconds = 1, WonderSeconds = 1, RiseSeconds = 0.5f,
        BoxLeaveSeconds = 0.3f, FadeOutSeconds = 0.12f, PageFadeSeconds = 0.3f, ItemHeight = 40, BoxOpeningHeight = -50,
        MysteryBoxOpeningHeight = 90, AboveBoxHeight = 95;
    const float RivalLightAlpha = 0.25f, AboveBoxScale = 0.62f, ScaleInBox = 0.28f;

    /// <summary>How many times faster a box opens after the player has tapped it. The box is then open within a third of a second.</summary>
    const float HurriedBoxSpeed = 4.5f;

    /// <summary>How many times faster the open box then disappears. It is slower than before, so that the player sees where the item comes from.</summary>
    const float HurriedWonderSpeed = 1.8f;
    const int PhraseVariants = 3;

    /// <summary>The animation state without rays of light behind the item.</summary>
    const string NoRays = "reset";

    /// <summary>Common items count as cheap below this price, and as average from this price on.</summary>
    public const int AVERAGE_COMMON_THRESHOLD = 100;

    public const int EXPENSIVE_COMMON_THRESHOLD = 300;

    static readonly Dictionary<BoxPhraseType, (string Key, ExpressionType Face)> boxPhrases = new()
    {
        [BoxPhraseType.OPENING] = ("box_phrase_opening", ExpressionType.THOUGHTFUL),
        [BoxPhraseType.COLLECTION] = ("box_phrase_collection", ExpressionType.HAPPY),
        [BoxPhraseType.RARE] = ("box_phrase_rare", ExpressionType.HAPPY),
        [BoxPhraseType.COMMON_EXPENSIVE] = ("box_phrase_new", ExpressionType.HAPPY),
        [BoxPhraseType.COMMON_AVERAGE] = ("box_phrase_other", ExpressionType.NEUTRAL),
        [BoxPhraseType.COMMON_CHEAP] = ("box_phrase_other", ExpressionType.ANGRY),
    };

    static readonly Dictionary<Rarity, string> rayAnimations = new()
    {
        [Rarity.COMMON] = "common",
        [Rarity.UNCOMMON] = "green",
        [Rarity.RARE] = "blue",
        [Rarity.EPIC] = "purple",
        [Rarity.LEGENDARY] = "orange",
    };

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AddressableScriptableReference<RuntimePlayerInfoScriptable> playerInfo = new();

    public UIPage uiPage = null!;
    public UIItemCard uiItemCard = null!;
    public Text collectionsTxt = null!;
    public SceneObject collectionContent = null!, skipButton = null!;

    /// <summary>The text that tells the player to tap for the next item. It is hidden for a rival's items, which follow each other automatically.</summary>
    public SceneObject tapHint = null!;
    public Animator discoverySplashAnimator = null!;
    public BaseTransition itemInfoTransition = null!, centerItemTransition = null!,
        characterTooltipTransition = null!, playerBoxPhraseTransition = null!, botBoxPhraseTransition = null!;
    public SceneObject itemRenderTexture = null!, boxRenderTexture = null!;

    /// <summary>The 3D model of the box that is being opened, either by the player or by a rival.</summary>
    public Ui3DModelView boxModel = null!;
    public UICharacter tooltipCharacter = null!;
    public Text characterTooltipText = null!, boxPhraseText = null!;
    public Image boxPhraseEmoji = null!;
    public UIBidderThumb botThumb = null!;
    public Text winnerText = null!;

    /// <summary>The balloon of the rival who has won: one of the two below, depending on the portrait's place.</summary>
    public UIAuctionDialogView botDialog = null!;
    UIAuctionDialogView balloonOnLeft = null!, balloonAbove = null!;

    /// <summary>The sounds that play when a box contains a disappointing item (first) or a good one (second).</summary>
    public PlayAudioData[] boxSounds = [new() { audioClip = AudioList.BOX_FAIL }, new() { audioClip = AudioList.COLLECTIONS_REVEAL }];
    public bool listenEvents = true;

    /// <summary>True for the page that presents the contents of mystery boxes. This page is drawn in front of all scenes.</summary>
    public bool isForMysteryBoxes;

    readonly Listeners listeners = new();

    /// <summary>The asset with the player's picture. It is released when another one is loaded.</summary>
    AddressableAsset<Picture>? portraitAsset;
    CanvasGroup raysGroup = null!;

    /// <summary>Contains what doesn't fade while the page opens. It is drawn in front of everything else on the page.</summary>
    SceneObject opaqueLayer = null!;

    /// <summary>The place of the presented item's price, from which coins rise to the value of the collected items.</summary>
    SceneObject coinSource = null!;

    /// <summary>The sign of the player's storage, to which the items of mystery boxes fly. Hidden in auctions.</summary>
    SceneObject storageSign = null!;
    Image mysteryBoxImage = null!;
    bool skipAll, isPlayer, isCollectingAll, doingBoxAnimation;

    /// <summary>True once the player has tapped the box that is being opened. The rest of its animation is then fast, but still visible.</summary>
    bool isBoxHurried;
    float boxAngle;

    /// <summary>Where the panel with the value of the collected items belongs while no item is presented.</summary>
    (SceneObject Parent, int SiblingIndex) placeOfCollectedValue;

    /// <summary>The button that fills the page. A tap anywhere continues with the next item.</summary>
    Button tapButton = null!;

    /// <summary>The object with the 3D model of the presented item.</summary>
    SceneObject ItemStage { get => itemRenderTexture; set => itemRenderTexture = value; }

    /// <summary>The panel with the value of the items collected in an auction. Mystery boxes have none.</summary>
    AuctionCollectResults? CollectedValuePanel => isForMysteryBoxes ? null : runtimeGameplay.Value.Data.auctionCollectResults;

    /// <summary>The object with the 3D model of the box that is being opened.</summary>
    SceneObject BoxStage { get => boxRenderTexture; set => boxRenderTexture = value; }

    /// <summary>Lets the box appear and disappear.</summary>
    BaseTransition BoxTransition { get => centerItemTransition; set => centerItemTransition = value; }

    /// <summary>The player's portrait beside the player's remark about an opened box. The facial expression fits the remark.</summary>
    Image RemarkPortrait { get => boxPhraseEmoji; set => boxPhraseEmoji = value; }

    protected override void OnEnabled() => listeners.Add<TriggerItemsPresentation>(presentation =>
    {
        // the page for mystery boxes and the one for auctions receive the same events
        var isForThisPage = presentation.openByEvent != isForMysteryBoxes;
        if (listenEvents && isForThisPage)
            StartRoutine(TriggerForItems(presentation));
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnDestroyed() => portraitAsset?.Release();

    /// <summary>Opens this page, presents the items one after another, and closes it.</summary>
    IEnumerator TriggerForItems(TriggerItemsPresentation presentation)
    {
        skipAll = false;
        isPlayer = presentation.isPlayer;
        isCollectingAll = presentation.collectingAll;
        tapHint.SetActive(isPlayer);

        // a rival's items aren't marked as new, because the player doesn't get them
        if (!isPlayer)
            presentation.items.ForEach(static item => item.isNew = false);
        var items = presentation.sort ? [.. presentation.items.OrderBy(static item => item.Definition.rarity)] : presentation.items;
        skipButton.SetActive(items.Count > 1 || SkipsToResult);

        // without items, waits one frame before the page opens and closes again
        if (items.Count == 0)
            yield return null;

        itemInfoTransition.SetState(false);
        BoxStage.SetActive(false);
        ItemStage.SetActive(false);
        ShowWinner();
        OpenPage(presentation.openByEvent);
        TakeCollectedValue();

        // an item of the player that wasn't in a box has just moved in front of the camera, and is now replaced by its picture
        var isItemInFront = isPlayer && presentation is { openByEvent: true, boxItemView: null };
        ShowMysteryBox(presentation.mysteryBox);
        if (isItemInFront || isForMysteryBoxes)
            KeepOpaqueWhilePageFadesIn(ItemStage);
        if (presentation.boxItemView is BoxAnimationItemView boxView && items.Count > 0)
            yield return OpenBox(boxView, items[0]);

        foreach (var item in items)
        {
            if (skipAll)
                break;
            yield return PresentItem(item, presentation.onItemShowed);
        }

        presentation.onClosing?.Invoke();
        ClosePage(presentation.openByEvent);
        characterTooltipTransition.SetState(false);

        // the texts below this page must not appear before those on it have nearly faded out
        yield return new WaitSeconds(FadeOutSeconds);
        ReturnCollectedValue();
        presentation.onCloseCallback?.Invoke();
    }

    /// <summary>Shows the open mystery box where the player has just seen it, and moves it to the corner, so that the items don't cover it.</summary>
    void ShowMysteryBox(Picture? picture)
    {
        const float seconds = 0.4f, sizeInMiddle = 333, heightAboveMiddle = 35;
        var box = mysteryBoxImage.Object;
        World.Tweens.Kill(box);
        box.SetActive(picture is not null);
        if (picture is null)
            return;

        mysteryBoxImage.Picture = picture;
        KeepOpaqueWhilePageFadesIn(box);
        World.Ui.UpdateLayouts();
        var place = box.LocalPosition;
        box.Position = new(Rect.WorldBounds.Centre, 0);
        box.LocalPosition += new Vector3(0, heightAboveMiddle, 0);
        box.LocalScale = new(sizeInMiddle / MysteryBoxSize);
        box.TweenLocalPosition(place, seconds, Ease.QuadInOut);
        box.TweenScale(Vector3.One, seconds, Ease.QuadInOut);
    }

    /// <param name="isOpenedByEvent">True for the page in auctions, which is opened like all pages of a scene. The page for mystery boxes belongs to no
    /// scene, and opens itself.</param>
    void OpenPage(bool isOpenedByEvent)
    {
        if (isOpenedByEvent)
            Send(new TriggerOpenPopup(AuctionPageNames.NewItem));
        else
            uiPage.DoPageOpen();
    }

    void ClosePage(bool isOpenedByEvent)
    {
        if (isOpenedByEvent)
            Send(new TriggerClosePopup());
        else
            uiPage.DoPageClose();
    }

    /// <summary>Plays the animation of a box, and waits until it has ended or the player has skipped all items.</summary>
    IEnumerator OpenBox(BoxAnimationItemView boxView, RuntimeItemData firstItem)
    {
        // the animation is a routine of its own, so that the button "skip" can stop it
        doingBoxAnimation = true;
        isBoxHurried = false;
        StartRoutine(nameof(DoBoxAnimation), DoBoxAnimation(boxView, firstItem));
        while (doingBoxAnimation)
            yield return null;
    }

    /// <summary>Shows an item until the player taps. A rival's item also disappears by itself after a moment.</summary>
    IEnumerator PresentItem(RuntimeItemData item, Action<RuntimeItemData>? onItemShowed)
    {
        SetItem(item);
        ShowAnew(itemInfoTransition);
        onItemShowed?.Invoke(item);

        // a tap sends this event, and so does "ContinueAfterDelay"
        var continued = new WaitForEvent<OnNewItemCollectButtonClicked>();
        if (!isPlayer)
            StartRoutine(nameof(ContinueAfterDelay), ContinueAfterDelay());
        yield return continued;

        StopRoutine(nameof(ContinueAfterDelay));
        if (isForMysteryBoxes)
            yield return MoveItemToStorage();
        uiItemCard.Dispose();
    }

    /// <summary>Shows an element with its animation, even if it is already visible.</summary>
    static void ShowAnew(BaseTransition transition)
    {
        transition.SetState(false);
        transition.Show();
    }

    /// <summary>
    /// Shows who has won the items. If it was a rival, shows the rival's portrait and name, and makes the rays of light behind the items fainter.
    /// </summary>
    void ShowWinner()
    {
        raysGroup.Alpha = isPlayer ? 1 : RivalLightAlpha;
        var rivalPanel = botThumb.Object.Parent!;
        rivalPanel.SetActive(!isPlayer);
        if (isPlayer)
            return;

        // shows the buyer of the storage unit on the portrait, and sets its index
        botThumb.FillBotCollect().Forget();

        // covers the rival's portrait behind this page exactly
        var biddingView = GameData.Get<RuntimeClassicAuctionScriptable>().Data.gameplayView!;
        biddingView.PlaceAtSeat(botThumb);
        botDialog = biddingView.ChooseBalloonForSeat(botThumb, balloonOnLeft, balloonAbove);
        var rivalName = AuctionResultDetails.GetBidderName(botThumb.bidderIndex);
        winnerText.Localize(new(TextTables.Auction, "goes_to"), rivalName);
    }

    /// <summary>Continues with the next item after a moment, as if the player had tapped.</summary>
    static IEnumerator ContinueAfterDelay()
    {
        yield return new WaitSeconds(BOT_DELAY);
        Send(new OnNewItemCollectButtonClicked());
    }

    void Continue() => Close();

    /// <summary>Called when the player taps the page or skips all items. Continues with the next item, or shortens the opening of a box.</summary>
    public void Close()
    {
        if (doingBoxAnimation)
            ShortenBoxAnimation();
        else
            Send(new OnNewItemCollectButtonClicked()); // "PresentItem" waits for this event
    }

    /// <summary>Ends the opening of a box if its item has already come out, or if the player skips all items. Otherwise only makes it faster.</summary>
    void ShortenBoxAnimation()
    {
        var hasItemComeOut = ItemStage.IsActiveSelf;
        if (hasItemComeOut || skipAll)
        {
            StopRoutine(nameof(DoBoxAnimation));
            FinishBoxAnimation();
        }
        else
            isBoxHurried = true;
    }

    /// <summary>Skips all items that haven't been presented yet.</summary>
    public void SkipAll()
    {
        if (skipAll)
            return;

        skipAll = true;

        // also ends the collection of the items that are still in the storage unit
        if (SkipsToResult)
            Send(new TriggerSkipCollectCoroutine());
        Continue();
    }

    /// <summary>True if skipping leads directly to the result of the storage unit. This is so for a rival's items, and after "collect all".</summary>
    bool SkipsToResult => isCollectingAll || !isPlayer;

    /// <summary>Shows an item with the facts about it, the light behind it, and a tip of a character.</summary>
    void SetItem(RuntimeItemData item)
    {
        // the first item of a box is already visible, and its card is filled
        var hasRisenOutOfBox = uiItemCard.runtimeItemData == item && ItemStage.IsActiveSelf;
        if (!hasRisenOutOfBox)
        {
            uiItemCard.Dispose();
            uiItemCard.Fill(item).Forget();

            LetItemEnter();
        }

        ItemStage.SetActive(true);
        tapHint.SetActive(isPlayer);

        // the card has written the item's collection or season on this sign. For all other items, the text is empty
        var belongsToCollection = collectionsTxt.Content.Length > 0;
        collectionContent.SetActive(belongsToCollection);

        var rayAnimation = IsOrdinary(item) ? NoRays : rayAnimations.GetValueOrDefault(item.Definition.rarity, NoRays);
        discoverySplashAnimator.Play(rayAnimation);

        // only the player's own items have a fanfare. One from a box already had its sound when the box opened
        var hasFanfare = rayAnimation != NoRays && isPlayer && !hasRisenOutOfBox;
        if (hasFanfare)
            HelperCore.TriggerAudio(AudioList.AUCTION_ITEM_DISCOVERY);
        UpdateCharacterTooltip(item);
    }

    /// <summary>
    /// Lets the item rise out of the mystery box, or grow if it replaces another item. Otherwise it appears together with the page.
    /// </summary>
    void LetItemEnter()
    {
        var isMysteryBoxInCorner = mysteryBoxImage.Object is { IsActiveSelf: true, LocalScale.X: 1 };
        if (isMysteryBoxInCorner)
        {
            MoveItemOutOfMysteryBox();
            return;
        }

        var replacesOtherItem = ItemStage.IsActiveSelf;
        if (isForMysteryBoxes && !replacesOtherItem)
            MoveItem(startHeight: MysteryBoxOpeningHeight, ItemHeight, startScale: 0.2f, endScale: 1, Ease.QuadIn);
        else
            MoveItem(ItemHeight, ItemHeight, startScale: replacesOtherItem ? 0.6f : 1, endScale: 1, Ease.QuadOut);
    }

    /// <summary>
    /// Checks whether an item is ordinary: not new, not rare and not needed by a collection. Ordinary items are shown without light and fanfare.
    /// </summary>
    static bool IsOrdinary(RuntimeItemData item)
    {
        if (item.isNew || item.Definition.rarity > Rarity.UNCOMMON)
            return false;

        return !GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);
    }

    // --- characters who can improve the item

    /// <summary>Shows a character of the city who can do something with the item, if there is one.</summary>
    void UpdateCharacterTooltip(RuntimeItemData item)
    {
        // removes the tip about the previous item
        characterTooltipTransition.SetState(false);

        // tips are only for the player's own items, and not during the tutorial of the first auction
        if (!isPlayer || HelperCore.CheckTutorial(TutorialStageType.FirstAuction))
            return;

        if (FindCharacterForItem(item) is { } tip)
        {
            tooltipCharacter.FillCharacter(tip.Person, ExpressionType.HAPPY).Forget();
            characterTooltipText.Content = StringTables.GetNextWording(TextTables.Auction, tip.TextKey);
            characterTooltipTransition.Show();
        }
    }

    /// <summary>Returns a character who can do something with the item in one of the player's buildings, and the key of what the character says. Returns null
    /// if there is none.</summary>
    static (CharacterType Person, string TextKey)? FindCharacterForItem(RuntimeItemData item)
    {
        var definition = item.Definition;
        if (item.state == ItemState.BROKEN && HelperCity.IsBuildingAvailable(BuildingType.REPAIRSHOP))
            return (CharacterType.EDGAR, "item_details_tooltip_repair");
        if (item.state == ItemState.DIRTY && HelperCity.IsBuildingAvailable(BuildingType.CLEANING))
            return (CharacterType.BOB, "item_details_tooltip_cleaning");
        if (definition.HasCollection() && HelperCity.IsBuildingAvailable(BuildingType.COLLECTION))
            return (CharacterType.DOZAVEVI, "item_details_tooltip_collection");

        var belongsToVehicle = definition.IsFrame() || definition.IsFramePart();
        if (belongsToVehicle && HelperCity.IsBuildingAvailable(BuildingType.ASSEMBLE))
            return (CharacterType.DAREZEDIV, "item_details_tooltip_assembly");
        if (item.AppraisalStatus == AppraisalStatus.UNAPPRAISED && HelperCity.IsBuildingAvailable(BuildingType.COLLEGE))
            return (CharacterType.ZEZUDI, "item_details_tooltip_college");

        return null;
    }

    // --- opening a box

    /// <summary>Opens a box, lets its first item rise out of it, and shows a remark about the item.</summary>
    IEnumerator DoBoxAnimation(BoxAnimationItemView boxView, RuntimeItemData firstItem)
    {
        // the closed box has moved in front of the camera
        HideForBoxAnimation();
        ShowClosedBox(boxView);
        SetBoxPhrase(BoxPhraseType.OPENING);
        yield return AnimateBox(GuessSeconds);

        // its lid opens
        var remark = GetBoxPhraseForItem(firstItem);
        PlayBoxSound(firstItem, remark);
        yield return AnimateBox(LidSeconds, ShowBoxOpening);

        // the item rises out of it
        uiItemCard.Fill(firstItem).Forget();
        ItemStage.SetActive(true);
        MoveItem(BoxOpeningHeight, AboveBoxHeight, ScaleInBox, AboveBoxScale, Ease.QuadOut);
        SetBoxPhrase(remark);
        yield return AnimateBox(WonderSeconds, hurriedSpeed: HurriedWonderSpeed);

        // the box shrinks while the item moves from it to its usual place
        BoxStage.TweenScale(Vector3.Zero, BoxLeaveSeconds, Ease.QuadIn);
        botBoxPhraseTransition.Hide();
        MoveItemToUsualPlace();
        yield return new WaitSeconds(BoxLeaveSeconds);
        FinishBoxAnimation();
        IgnoreTapsMeantForBox();
    }

    /// <summary>Plays one part of a box's animation. It becomes faster as soon as the player has tapped.</summary>
    /// <param name="show">Shows the box at a moment of this part, from 0 to 1.</param>
    IEnumerator AnimateBox(float seconds, Action<float>? show = null, float hurriedSpeed = HurriedBoxSpeed)
    {
        for (var progress = 0f; progress < 1;)
        {
            yield return null;
            var speed = isBoxHurried ? hurriedSpeed : 1;
            progress = MathF.Min(1, progress + speed * World.Time.DeltaSeconds / seconds);
            show?.Invoke(progress);
        }
    }

    /// <summary>Hides everything that could distract from the box, or that belongs to the previous item.</summary>
    void HideForBoxAnimation()
    {
        characterTooltipTransition.SetState(false);

        // the colour of the previous item's light would seem to announce the content of the box
        discoverySplashAnimator.Play(NoRays);
    }

    /// <summary>Moves the panel with the value of the collected items in front of this page, so that the player sees how each item adds to it.</summary>
    void TakeCollectedValue()
    {
        if (CollectedValuePanel is not { } panel)
            return;

        placeOfCollectedValue = (panel.Object.Parent!, panel.Object.SiblingIndex);
        panel.Object.SetParent(opaqueLayer, keepWorld: false);
        panel.SourceOfCoins = coinSource;
    }

    void ReturnCollectedValue()
    {
        if (CollectedValuePanel is not { } panel)
            return;

        panel.Object.SetParent(placeOfCollectedValue.Parent, keepWorld: false);
        panel.Object.SiblingIndex = placeOfCollectedValue.SiblingIndex;
        panel.SourceOfCoins = null;
    }

    /// <summary>Ignores taps that come too late for the box. Only the button at the lower edge, which skips all items, still reacts.</summary>
    void IgnoreTapsMeantForBox()
    {
        var page = Rect.WorldBounds;
        var areaAboveSkipButton = new Box2(page.Min with { Y = skipButton.Rect!.WorldBounds.Max.Y }, page.Max);
        TapShield.CoverArea(areaAboveSkipButton, RiseSeconds);
    }

    /// <summary>Returns where an item must be in front of the camera, and how it must be turned, to look like its picture on this page.</summary>
    public static (Vector3 Position, Quaternion Rotation) GetPlaceOfPicture(ItemView item, in CameraView camera, bool isBox)
    {
        var model = item.Object.GetInBranch<ModelView>()!;
        var scale = model.Object.WorldScale.X;

        // the view from which the picture was drawn, in the model's coordinates
        var (turn, tilt) = ModelPictureRenderer.GetBestViewDegrees(model.Model);
        var pictureView = ModelPictureRenderer.CreateViewOfMesh(model.Model.GetMesh(model.ModelStateName), turn, tilt, margin: 0);

        // turns the model so that the player sees it from the same direction, also if it isn't in the middle of the screen
        var middleOfPicture = GetMiddleOfPicture(camera, heightInMetres: pictureView.Height * scale, isBox);
        var wayFromCamera = Vector3.Normalize(middleOfPicture - camera.Position);
        var modelRotation = Maths.DirectionToRotation(wayFromCamera) * Quaternion.Inverse(Maths.DirectionToRotation(pictureView.Direction));

        // moves the point of the model that appears in the middle of the picture to the place of this middle
        var depthOfCentre = Vector3.Dot(model.Model.Bounds.Centre - pictureView.Position, pictureView.Direction);
        var middleOfModel = pictureView.Position + pictureView.Direction * depthOfCentre;
        var modelPosition = middleOfPicture - Vector3.Transform(middleOfModel * scale, modelRotation);
        return GetPlaceOfItem(item.Object, model.Object, modelPosition, modelRotation);
    }

    /// <summary>Returns where an item must be, and how it must be turned, so that its model has the given place. The model can be a turned or shifted part of
    /// the item.</summary>
    static (Vector3 Position, Quaternion Rotation) GetPlaceOfItem(SceneObject item, SceneObject model, Vector3 modelPosition, Quaternion modelRotation)
    {
        var toItem = Quaternion.Inverse(item.Rotation);
        var rotationOfModelInItem = toItem * model.Rotation;
        var positionOfModelInItem = Vector3.Transform(model.Position - item.Position, toItem);

        var itemRotation = modelRotation * Quaternion.Inverse(rotationOfModelInItem);
        return (modelPosition - Vector3.Transform(positionOfModelInItem, itemRotation), itemRotation);
    }

    /// <summary>Returns the point in front of the camera where an object of this height appears as large as its picture on this page, and at the same
    /// place.</summary>
    static Vector3 GetMiddleOfPicture(in CameraView camera, float heightInMetres, bool isBox)
    {
        var ui = World.Current.Ui;
        var screenHeight = ui.ScreenSizeInPixels.Y / ui.PixelsPerUnit / TallWindowLayer.GetEnlargement(ui);
        var visibleHeightAtOneMetre = 2 * MathF.Tan(camera.VerticalFieldOfViewDegrees * MathF.PI / 360);

        // in a high window, the distance at which the object is as large as its picture would lead through the back wall
        const float maxDistance = 2.6f;
        var (pictureSize, heightAboveMiddle) = isBox ? (BoxSize, BoxOffset) : (ModelSize, ItemHeight);
        var distance = MathF.Min(maxDistance, heightInMetres * screenHeight / (pictureSize * visibleHeightAtOneMetre));
        var metresPerUnit = visibleHeightAtOneMetre * distance / screenHeight;
        return camera.Position + camera.Direction * distance + camera.Up * (heightAboveMiddle * metresPerUnit);
    }

    /// <summary>Shows a closed box on this page instead of in the storage unit, where it has just moved to the same place of the screen.</summary>
    void ShowClosedBox(BoxAnimationItemView boxView)
    {
        boxView.Object.SetActive(false);
        boxModel.ModelView.ModelName = boxView.itemData!.itemConfigId;

        // shows the box from its best side
        (boxAngle, boxModel.TiltDegrees) = ModelPictureRenderer.GetBestViewDegrees(boxModel.ModelView.Model);
        ShowBoxOpening(progress: 0);

        // the last box has shrunk
        World.Tweens.Kill(BoxStage);
        BoxStage.LocalScale = Vector3.One;
        BoxTransition.SetState(true);
        BoxStage.SetActive(true);
        KeepOpaqueWhilePageFadesIn(BoxStage);
    }

    /// <summary>Takes the picture of an item or a box out of the window that fades in. Otherwise the player would see the storage unit through it.</summary>
    /// <param name="stage">The object with the picture.</param>
    void KeepOpaqueWhilePageFadesIn(SceneObject stage)
    {
        // the picture may still be there if the player taps very quickly
        if (stage.Parent == opaqueLayer)
            return;

        var window = stage.Parent!;
        var placeInWindow = stage.SiblingIndex;
        stage.SetParent(opaqueLayer, keepWorld: false);
        CallLater(PageFadeSeconds, ReturnToWindow);

        void ReturnToWindow()
        {
            stage.SetParent(window, keepWorld: false);
            stage.SiblingIndex = placeInWindow;
        }
    }

    void PlayBoxSound(RuntimeItemData item, BoxPhraseType remark)
    {
        var isGoodRemark = remark is BoxPhraseType.COLLECTION or BoxPhraseType.RARE or BoxPhraseType.COMMON_EXPENSIVE;
        var isGoodItem = isGoodRemark && !IsOrdinary(item);
        Send(new TriggerAudio(boxSounds[isGoodItem ? 1 : 0]));
    }

    /// <summary>Shows the box at one moment of its opening, from 0 (closed) to 1 (open). The whole box shakes before it opens.</summary>
    void ShowBoxOpening(float progress)
    {
        ItemSpawner.ShowBoxOpening(boxModel.ModelView, progress);

        // shakes more and more until the lid opens
        const float shakeEnd = 0.4f, shakeDegreesPerProgress = 14, shakeSpeed = 80;
        var shakeDegrees = progress < shakeEnd ? shakeDegreesPerProgress * progress * MathF.Sin(progress * shakeSpeed) : 0;

        const float turnWhileOpening = 8;
        boxModel.TurnDegrees = boxAngle + turnWhileOpening * progress + shakeDegrees;
    }

    /// <summary>Lets the item fly from the mystery box in the corner to the place where all items are presented.</summary>
    void MoveItemOutOfMysteryBox()
    {
        const float startScale = 0.15f;
        ItemStage.Position = mysteryBoxImage.Object.Position;
        var start = ItemStage.Rect!.AnchoredPosition;
        MoveItem(start.Y, ItemHeight, startScale, endScale: 1, Ease.QuadOut, start.X);
    }

    /// <summary>Moves the presented item to the middle of the screen or up and down there, and changes its size.</summary>
    /// <param name="startX">The distance from the middle of the screen at which the item starts.</param>
    void MoveItem(float startHeight, float endHeight, float startScale, float endScale, Ease ease, float startX = 0)
    {
        World.Tweens.Kill(ItemStage);
        ItemStage.TweenValue(read: static () => 0f, to: 1, ShowMovement, RiseSeconds, Ease.Linear);

        void ShowMovement(float progress)
        {
            var height = float.Lerp(startHeight, endHeight, ease.GetProgress(progress));
            ItemStage.Rect!.AnchoredPosition = new(startX * (1 - ease.GetProgress(progress)), height);
            ItemStage.LocalScale = new(float.Lerp(startScale, endScale, progress));
        }
    }

    /// <summary>Lets the presented item fly to the sign of the player's storage.</summary>
    IEnumerator MoveItemToStorage()
    {
        const float seconds = 0.35f, endScale = 0.1f, arrivalSeconds = 0.05f;
        tapHint.SetActive(false);
        itemInfoTransition.Hide();
        characterTooltipTransition.Hide();
        World.Tweens.Kill(ItemStage);
        ItemStage.TweenScale(new(endScale), seconds, Ease.QuadInOut);
        var signCentre = new Vector3(storageSign.Rect!.WorldBounds.Centre, 0);
        yield return ItemStage.TweenPosition(signCentre, seconds, Ease.QuadInOut);

        ItemStage.SetActive(false);
        storageSign.LocalScale = new(1.3f);
        storageSign.TweenScale(Vector3.One, seconds, Ease.BackOut);

        // the player sees that the item has arrived before the page may close
        yield return new WaitSeconds(arrivalSeconds);
    }

    /// <summary>Moves the item to the place where all items are presented. The item may still be rising out of its box.</summary>
    void MoveItemToUsualPlace()
    {
        var currentHeight = ItemStage.Rect!.AnchoredPosition.Y;
        var currentScale = ItemStage.LocalScale.X;
        MoveItem(startHeight: currentHeight, endHeight: ItemHeight, startScale: currentScale, endScale: 1, Ease.QuadOut);
    }

    /// <summary>Hides the box, and moves its first item to the place where all items are presented. Also called if the player skips the animation.</summary>
    void FinishBoxAnimation()
    {
        MoveItemToUsualPlace();

        // hides the box and a rival's remark at once, the player's remark with an animation
        BoxTransition.SetState(false);
        BoxStage.SetActive(false);
        botBoxPhraseTransition.SetState(false);
        playerBoxPhraseTransition.Hide();

        itemInfoTransition.SetState(false);
        doingBoxAnimation = false;
    }

    /// <summary>Returns the kind of remark that suits an item from a box.</summary>
    public static BoxPhraseType GetBoxPhraseForItem(RuntimeItemData item)
    {
        if (item.Definition.HasCollection())
            return BoxPhraseType.COLLECTION;
        if (item.Definition.rarity > Rarity.UNCOMMON)
            return BoxPhraseType.RARE;

        return item.price switch
        {
            >= EXPENSIVE_COMMON_THRESHOLD => BoxPhraseType.COMMON_EXPENSIVE,
            >= AVERAGE_COMMON_THRESHOLD => BoxPhraseType.COMMON_AVERAGE,
            _ => BoxPhraseType.COMMON_CHEAP,
        };
    }

    /// <summary>Shows a remark about the box: the player's own, or that of the rival who has won it.</summary>
    void SetBoxPhrase(BoxPhraseType phrase)
    {
        var (key, expression) = boxPhrases[phrase];

        // the remark about the closed box has only one text, all others have several
        if (phrase != BoxPhraseType.OPENING)
            key += $"_{World.Random.Next(1, PhraseVariants + 1)}";
        var text = StringTables.GetNextWording(TextTables.Auction, key);

        if (isPlayer)
            ShowPlayerRemark(text, expression);
        else
            ShowRivalRemark(text, expression);
    }

    void ShowPlayerRemark(string text, ExpressionType expression)
    {
        playerBoxPhraseTransition.Show();
        boxPhraseText.Content = text;
        ShowPlayerPortrait(expression).Forget();
    }

    void ShowRivalRemark(string text, ExpressionType expression)
    {
        botBoxPhraseTransition.Show();
        botThumb.SetExpression(expression, autoHide: false);
        botDialog.ShowBotDialog(expression, text, isBid: false);
    }

    async Task ShowPlayerPortrait(ExpressionType expression)
    {
        var shownExpression = expression == ExpressionType.NEUTRAL ? ExpressionType.THOUGHTFUL : expression;
        portraitAsset = await HelperCore.LoadCharacter(playerInfo.Value.Data.avatarIndex, RemarkPortrait, portraitAsset, shownExpression);
    }
}
