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
    const float BOT_DELAY = 1, GuessSeconds = 0.5f, LidSeconds = 0.85f, WonderSeconds = 1,
        BoxLeaveSeconds = 0.5f, ItemHeight = 50, BoxOpeningHeight = 10, AboveBoxHeight = 150, RiseSeconds = 0.5f;
    const float RivalLightAlpha = 0.25f;
    const int PhraseVariants = 3;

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

    static readonly Dictionary<Rarity, string> rayTriggers = new()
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

    /// <summary>The player's portrait beside the player's remark about an opened box. The facial expression fits the remark.</summary>
    public Image boxPhraseEmoji = null!;
    public UIBidderThumb botThumb = null!;
    public Text winnerText = null!;
    public UIAuctionDialogView botDialog = null!;

    /// <summary>The sounds that play when a box contains a disappointing item (first) or a good one (second).</summary>
    public PlayAudioData[] boxSounds = [new() { audioClip = AudioList.BOX_FAIL }, new() { audioClip = AudioList.COLLECTIONS_REVEAL }];
    public bool listenEvents = true;

    /// <summary>True for the page that presents the contents of mystery boxes. This page is drawn in front of all scenes.</summary>
    public bool isForMysteryBoxes;

    readonly Listeners listeners = new();
    AddressableAsset<Picture>? playerPortrait;
    CanvasGroup raysGroup = null!;
    string lastAnimationTrigger = "";
    bool skipAll, isPlayer, isCollectingAll, doingBoxAnimation;
    float boxAngle;

    protected override void OnEnabled() => listeners.Add<TriggerItemsPresentation>(e =>
    {
        if (!listenEvents || e.openByEvent == isForMysteryBoxes)
            return;
        StartRoutine(TriggerForItems(e));
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnDestroyed() => playerPortrait?.Release();

    IEnumerator TriggerForItems(TriggerItemsPresentation e)
    {
        skipAll = false;
        isPlayer = e.isPlayer;
        isCollectingAll = e.collectingAll;
        tapHint.SetActive(isPlayer);

        // a rival's items aren't marked as new, because the player doesn't get them
        if (!isPlayer)
            e.items.ForEach(static item => item.isNew = false);
        var items = e.sort ? [.. e.items.OrderBy(static item => item.Definition.rarity)] : e.items;
        skipButton.SetActive(items.Count > 1 || SkipsToResult);
        if (items.Count == 0)
            yield return null;
        itemInfoTransition.SetState(false);
        boxRenderTexture.SetActive(false);
        itemRenderTexture.SetActive(false);
        ShowWinner();
        if (e.openByEvent)
            Send(new TriggerOpenPopup(AuctionPageNames.NewItem));
        else
            uiPage.DoPageOpen();
        if (e.boxItemView is BoxAnimationItemView view && items.Count > 0)
        {
            doingBoxAnimation = true;
            StartRoutine(nameof(DoBoxAnimation), DoBoxAnimation(view, items[0]));
            while (doingBoxAnimation)
                yield return null;
        }

        foreach (var item in items)
        {
            if (skipAll)
                break;
            SetItem(item);
            itemInfoTransition.SetState(false);
            itemInfoTransition.DoTween(true);
            e.onItemShowed?.Invoke(item);
            var clicked = new WaitForEvent<OnNewItemCollectButtonClicked>();
            if (!isPlayer)
                StartRoutine(nameof(ContinueAfterDelay), ContinueAfterDelay());
            yield return clicked;
            StopRoutine(nameof(ContinueAfterDelay));
            uiItemCard.Dispose();
        }

        if (e.openByEvent)
            Send(new TriggerClosePopup());
        else
            uiPage.DoPageClose();
        characterTooltipTransition.SetState(false);
        e.onCloseCallback?.Invoke();
    }

    /// <summary>
    /// Shows who has won the items. If it was a rival, shows the rival's portrait and name, and makes the rays of light behind the items fainter.
    /// </summary>
    void ShowWinner()
    {
        raysGroup.Alpha = isPlayer ? 1 : RivalLightAlpha;
        botThumb.Object.Parent!.SetActive(!isPlayer);
        if (isPlayer)
            return;

        botThumb.FillBotCollect().Forget();
        winnerText.Localize(new(TextTables.Auction, "goes_to"), AuctionResultDetails.GetBidderName(botThumb.bidderIndex));
    }

    static IEnumerator ContinueAfterDelay()
    {
        yield return new WaitSeconds(BOT_DELAY);
        Send(new OnNewItemCollectButtonClicked());
    }

    /// <summary>Ends the animation of the box that is being opened. If no box is being opened, continues with the next item.</summary>
    public void Close()
    {
        if (!doingBoxAnimation)
        {
            Send(new OnNewItemCollectButtonClicked());
            return;
        }

        StopRoutine(nameof(DoBoxAnimation));
        FinishBoxAnimation();
    }

    public void SkipAll()
    {
        if (skipAll)
            return;

        skipAll = true;
        if (SkipsToResult)
            Send(new TriggerSkipCollectCoroutine());
        Close();
    }

    /// <summary>True if skipping leads directly to the result of the storage unit. This is so for a rival's items, and after "collect all".</summary>
    bool SkipsToResult => isCollectingAll || !isPlayer;

    void SetItem(RuntimeItemData item)
    {
        // doesn't fill the card again for the first item of a box, which is already visible because it has risen out of the box
        if (uiItemCard.runtimeItemData != item || !itemRenderTexture.IsActiveSelf)
        {
            uiItemCard.Dispose();
            uiItemCard.Fill(item).Forget();
        }

        itemRenderTexture.SetActive(true);
        collectionContent.SetActive(collectionsTxt.Content.Length > 0);
        PlayRayAnimation(IsOrdinary(item) ? "reset" : rayTriggers.GetValueOrDefault(item.Definition.rarity, "reset"));
        UpdateCharacterTooltip(item);
    }

    /// <summary>
    /// Checks whether an item is ordinary: not new, not rare and not needed by a collection. Ordinary items are shown without light and fanfare.
    /// </summary>
    static bool IsOrdinary(RuntimeItemData item) =>
        !item.isNew && item.Definition.rarity <= Rarity.UNCOMMON && !GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);

    void PlayRayAnimation(string trigger)
    {
        if (lastAnimationTrigger.Length > 0)
            discoverySplashAnimator.ResetTrigger(lastAnimationTrigger);
        discoverySplashAnimator.SetTrigger(lastAnimationTrigger = trigger);
    }

    // --- characters who can improve the item

    void UpdateCharacterTooltip(RuntimeItemData item)
    {
        characterTooltipTransition.SetState(false);
        if (!isPlayer || HelperCore.CheckTutorial(TutorialStageType.FirstAuction) || FindCharacterForItem(item) is not var (character, key))
            return;

        tooltipCharacter.FillCharacter(character, ExpressionType.HAPPY).Forget();
        characterTooltipText.Content = StringTables.GetNextWording(TextTables.Auction, key);
        characterTooltipTransition.DoTween(true);
    }

    (CharacterType Person, string Key)? FindCharacterForItem(RuntimeItemData item)
    {
        var kind = item.Definition;
        if (item.state == ItemState.BROKEN && HelperCity.IsBuildingAvailable(BuildingType.REPAIRSHOP))
            return (CharacterType.EDGAR, "item_details_tooltip_repair");
        if (item.state == ItemState.DIRTY && HelperCity.IsBuildingAvailable(BuildingType.CLEANING))
            return (CharacterType.BOB, "item_details_tooltip_cleaning");
        if (kind.HasCollection() && HelperCity.IsBuildingAvailable(BuildingType.COLLECTION))
            return (CharacterType.DOZAVEVI, "item_details_tooltip_collection");
        if ((kind.IsFrame() || kind.IsFramePart()) && HelperCity.IsBuildingAvailable(BuildingType.ASSEMBLE))
            return (CharacterType.DAREZEDIV, "item_details_tooltip_assembly");
        if (item.AppraisalStatus == AppraisalStatus.UNAPPRAISED && HelperCity.IsBuildingAvailable(BuildingType.COLLEGE))
            return (CharacterType.ZEZUDI, "item_details_tooltip_college");

        return null;
    }

    // --- opening a box

    IEnumerator DoBoxAnimation(BoxAnimationItemView view, RuntimeItemData firstItem)
    {
        runtimeGameplay.Value.Data.auctionCollectResults?.SetCanvasVisibility(false);
        characterTooltipTransition.SetState(false);

        // removes the light of the previous item, because its colour would seem to announce the content of the box
        PlayRayAnimation("reset");
        boxModel.ModelView.ModelName = view.itemData!.itemConfigId;
        (boxAngle, boxModel.TiltDegrees) = ModelPictureRenderer.GetBestViewDegrees(boxModel.ModelView.Model);
        ShowBoxOpening(0);
        view.Object.SetActive(false);
        centerItemTransition.SetState(true);
        boxRenderTexture.SetActive(true);
        SetBoxPhrase(BoxPhraseType.OPENING);
        yield return new WaitSeconds(GuessSeconds);
        var phrase = GetBoxPhraseForItem(firstItem);
        Send(new TriggerAudio(
            boxSounds[!IsOrdinary(firstItem) && phrase is BoxPhraseType.COLLECTION or BoxPhraseType.RARE or BoxPhraseType.COMMON_EXPENSIVE ? 1 : 0]));
        yield return boxModel.TweenValue(static () => 0f, 1, ShowBoxOpening, LidSeconds, Ease.Linear);
        uiItemCard.Fill(firstItem).Forget();
        itemRenderTexture.SetActive(true);
        MoveItem(BoxOpeningHeight, AboveBoxHeight, 0.05f, 0.72f, Ease.QuadOut);
        SetBoxPhrase(phrase);
        yield return new WaitSeconds(WonderSeconds);
        centerItemTransition.DoTween(false);
        botBoxPhraseTransition.DoTween(false);
        yield return new WaitSeconds(BoxLeaveSeconds);
        FinishBoxAnimation();

        // ignores taps that were meant for the box. Only the lower edge of the screen reacts, with the button that skips all items
        TapShield.CoverArea(new(Rect.WorldBounds.Min with { Y = skipButton.Rect!.WorldBounds.Max.Y }, Rect.WorldBounds.Max), RiseSeconds);
    }

    /// <summary>Shows the box at one moment of its opening, from 0 (closed) to 1 (open). The whole box shakes before it opens.</summary>
    void ShowBoxOpening(float progress)
    {
        ItemSpawner.ShowBoxOpening(boxModel.ModelView, progress);
        boxModel.TurnDegrees = boxAngle + 8 * progress + (progress < 0.45f ? 14 * progress * MathF.Sin(progress * 80) : 0);
    }

    void MoveItem(float startHeight, float endHeight, float startScale, float endScale, Ease ease)
    {
        World.Tweens.Kill(itemRenderTexture);
        itemRenderTexture.TweenValue(static () => 0f, 1, progress =>
        {
            itemRenderTexture.Rect!.AnchoredPosition = new(0, float.Lerp(startHeight, endHeight, ease.GetProgress(progress)));
            itemRenderTexture.LocalScale = new(float.Lerp(startScale, endScale, progress));
        }, RiseSeconds, Ease.Linear);
    }

    void FinishBoxAnimation()
    {
        MoveItem(itemRenderTexture.Rect!.AnchoredPosition.Y, ItemHeight, itemRenderTexture.LocalScale.X, 1, Ease.QuadOut);
        centerItemTransition.SetState(false);
        botBoxPhraseTransition.SetState(false);
        boxRenderTexture.SetActive(false);
        playerBoxPhraseTransition.DoTween(false);
        itemInfoTransition.SetState(false);
        runtimeGameplay.Value.Data.auctionCollectResults?.SetCanvasVisibility(true);
        doingBoxAnimation = false;
    }

    public static BoxPhraseType GetBoxPhraseForItem(RuntimeItemData item) =>
        item.Definition.HasCollection() ? BoxPhraseType.COLLECTION
        : item.Definition.rarity > Rarity.UNCOMMON ? BoxPhraseType.RARE
        : item.price >= EXPENSIVE_COMMON_THRESHOLD ? BoxPhraseType.COMMON_EXPENSIVE
        : item.price < AVERAGE_COMMON_THRESHOLD ? BoxPhraseType.COMMON_CHEAP
        : BoxPhraseType.COMMON_AVERAGE;

    void SetBoxPhrase(BoxPhraseType phrase)
    {
        var (key, expression) = boxPhrases[phrase];
        var text = StringTables.GetNextWording(TextTables.Auction, phrase == BoxPhraseType.OPENING ? key : $"{key}_{World.Random.Next(1, PhraseVariants + 1)}");
        if (isPlayer)
        {
            playerBoxPhraseTransition.SetState(false);
            playerBoxPhraseTransition.DoTween(true);
            boxPhraseText.Content = text;
            ShowPlayerPortrait(expression).Forget();
            return;
        }

        botBoxPhraseTransition.DoTween(true);
        botThumb.SetExpression(expression, autoHide: false);
        botDialog.ShowBotDialog(expression, text, isBid: false);
    }

    async Task ShowPlayerPortrait(ExpressionType expression) =>
        playerPortrait = await HelperCore.LoadCharacter(playerInfo.Value.Data.avatarIndex, boxPhraseEmoji, playerPortrait,
            expression == ExpressionType.NEUTRAL ? ExpressionType.THOUGHTFUL : expression);
}
