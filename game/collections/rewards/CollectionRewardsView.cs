namespace Vantor.UI;

/// <summary>Presents a completed collection: its statue, what that is worth, and the box with the reward.</summary>
public partial class CollectionRewardsView : RewardsView
{
    const float ShakeSeconds = 1.1f;

    public GroupTransition collectRewardGroup = null!;
    public Text statueUnlockedText = null!, networthText = null!, dialogText = null!;
    public Image statueImage = null!, mysteryBoxIcon = null!;
    public CollectionBar collectionBar = null!;

    /// <summary>Opens the box; then the one that closes the view.</summary>
    public ButtonUI openButton = null!, collectButton = null!;

    /// <summary>Takes a line for each reward.</summary>
    public SceneObject rewardsHolder = null!, boxHolder = null!;

    AddressableAsset<Picture>? loadedIcon;
    Action? onEndAnimationCallback, onCloseCallback;
    bool isOpening;

    public StatuesLevel statueLevel { get; private set; } = StatuesLevel.NONE;

    static RuntimeCollectionsScriptable Collections => Containers.Get<RuntimeCollectionsScriptable>();

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);

    public void FillCollection(CollectionSaveData collectionSaveData)
    {
        if (Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collectionSaveData.collectionId) is not { } collection)
            return;
        statueLevel = collectionSaveData.GetInProgressStatueLevel();
        LoadStatue(collection).Forget();
        var metal = statueLevel.ToString().ToLowerInvariant();
        statueUnlockedText.Content = statueLevel < 0 ? "" : StringTables.Get(Texts.Collection, $"{metal}_statue_title");
        networthText.Content = TextFormat.Fill(StringTables.Get(Texts.Collection, "net_worth_added"), HelperConvertAndFormat.FormatNumber(
            collection.GetNetworthForCompletions(collectionSaveData.timesCompleted + 1) - collection.GetNetworthForCompletions(collectionSaveData.timesCompleted)));
        collectionBar.Fill(collectionSaveData, collection);
        dialogText.Content = StringTables.Get(Texts.Collection, Collections.CurrentData.IsTheFirstCollectionUnlocked() ? "first_collection_dialogue" : $"{metal}_completed_dialogue");
        mysteryBoxIcon.Picture = Icons.Get($"{metal}_box");
    }

    async Task LoadStatue(CollectionData collection)
    {
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
        loadedIcon = await HelperCity.LoadStatueIcon(collection.collectionId, statueImage, statueLevel, collection.collectionType, false);
    }

    /// <param name="callback">Called when the box has been opened.</param>
    public override void OpenAnimateRewardPage(Action? callback)
    {
        onEndAnimationCallback = callback;
        isOpening = false;
        boxHolder.SetActive(true);
        mysteryBoxIcon.Object.LocalScale = Vector3.One;
        rewardsHolder.SetActive(false);
        openButton.Object.SetActive(true);
        collectButton.Object.SetActive(false);
        collectRewardGroup.DoTween(true);
        Send(new TriggerAudio(GetRewardBoxSound()));
    }

    protected override PlayAudioData GetRewardBoxSound() => new()
    {
        audioClip = statueLevel switch
        {
            StatuesLevel.BRONZE => AudioList.COLLECTIONS_UNLOCK_BRONZE,
            StatuesLevel.SILVER => AudioList.COLLECTIONS_UNLOCK_SILVER,
            StatuesLevel.GOLD => AudioList.COLLECTIONS_UNLOCK_GOLD,
            _ => AudioList.NONE,
        },
    };

    /// <summary>The player opens the box; a second tap changes nothing.</summary>
    public void CollectRewards()
    {
        if (isOpening)
            return;
        isOpening = true;
        openButton.Object.SetActive(false);
        StartRoutine(OpenBox());
    }

    IEnumerator OpenBox()
    {
        mysteryBoxIcon.Object.TweenPunch(new(0, 0, 14), ShakeSeconds);
        yield return mysteryBoxIcon.Object.TweenScale(new(1.25f), ShakeSeconds, Ease.QuadIn);
        HelperCore.TriggerAudio(AudioList.GENERIC_COLLECT);
        onEndAnimationCallback?.Invoke();
    }

    /// <summary>Shows what was in the box. The view closes only now, when all of it is the player's.</summary>
    public override void FillRewards(RewardValueDataWithString[] rewards, Action? onCloseCallback)
    {
        this.onCloseCallback = onCloseCallback;
        boxHolder.SetActive(false);
        rewardsHolder.SetActive(true);
        rewardsGrid.FillRewards(rewards);
        rewardsGrid.AnimateRewards();
        collectButton.Object.SetActive(true);
    }

    public override void Close()
    {
        collectRewardGroup.DoTween(false);
        var told = onCloseCallback;
        onCloseCallback = null;
        told?.Invoke();
        Send(new TriggerCheckAndUpdate());
    }
}
