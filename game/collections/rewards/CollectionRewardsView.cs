using System.Diagnostics.CodeAnalysis;

namespace Vantor.UI;

/// <summary>Presents a completed collection: its statue, the net worth of the statue, and the box with the reward.</summary>
public partial class CollectionRewardsView : RewardsView
{
    /// <summary>The id of a reward box. The placeholder stands for the number of the box, starting at 1.</summary>
    const string BoxFormat = "mysterybox-{0}_icon";

    public GroupTransition collectRewardGroup = null!;
    public Text statueUnlockedText = null!, networthText = null!;

    /// <summary>The speech balloon, which comments on the completed collection, and then on its statue.</summary>
    public TypewriterTextUI speechText = null!;
    public Image statueImage = null!;
    public CollectionBar collectionBar = null!;

    /// <summary>The button that opens the reward box.</summary>
    public ButtonUI openBoxButton = null!;

    /// <summary>The button that closes the view after the reward box was opened.</summary>
    public ButtonUI collectButton = null!;

    /// <summary>The parent of the rewards that were in the reward box.</summary>
    public SceneObject rewardsHolder = null!;

    /// <summary>The parent of the closed reward box.</summary>
    public SceneObject boxHolder = null!;

    /// <summary>The seconds in which the panel disappears before the reward box opens, and those after which it appears again behind the open box.</summary>
    const float PanelHideSeconds = 0.2f, PanelReturnDelay = BoxMoveSeconds - PanelHideSeconds;

    /// <summary>The seconds until the rewards appear, because the open box must have reached its place above them.</summary>
    const float RewardsDelay = BoxMoveSeconds + 0.3f;

    /// <summary>The panel with the statue and the closed reward box. It is hidden while the large box opens.</summary>
    SceneObject panel = null!;
    AddressableAsset<Picture>? loadedIcon;
    Action? onBoxOpened, onCloseCallback;

    /// <summary>True as soon as the player has opened the reward box.</summary>
    bool isOpening;

    /// <summary>The level that the collection's statue has reached by this completion.</summary>
    public StatuesLevel statueLevel { get; private set; } = StatuesLevel.NONE;

    static RuntimeCollectionsScriptable Collections => GameData.Get<RuntimeCollectionsScriptable>();

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);

    /// <summary>Fills the view with a collection whose reward the player hasn't collected yet.</summary>
    public void FillCollection(CollectionSaveData collectionSaveData)
    {
        if (GameData.CollectionSettings.GetCollectionDataById(collectionSaveData.collectionId) is not { } collection)
            return;

        // the new statue counts as in progress until its reward is collected
        statueLevel = collectionSaveData.GetInProgressStatueLevel();
        LoadStatue(collection).Forget();
        statueUnlockedText.Content = GetTitle(statueLevel);
        ShowAddedNetworth(collection, previousCompletions: collectionSaveData.timesCompleted);
        collectionBar.Fill(collectionSaveData, collection);
        SetBoxVisual(BoxId).Forget();
    }

    /// <summary>Returns the title that names the metal of the new statue.</summary>
    static string GetTitle(StatuesLevel level)
    {
        var key = $"{level}_statue_title".ToLowerInvariant();
        return level == StatuesLevel.NONE ? "" : StringTables.Get(TextTables.Collection, key);
    }

    /// <summary>Shows the net worth of the new statue. The player's net worth rises by less, because the placed items already count.</summary>
    void ShowAddedNetworth(CollectionData collection, int previousCompletions)
    {
        var previousNetworth = collection.GetNetworthForCompletions(previousCompletions);
        var newNetworth = collection.GetNetworthForCompletions(previousCompletions + 1);
        networthText.Content = TextFormat.FillPlaceholders(
            StringTables.Get(TextTables.Collection, "statue_worth_added"), HelperConvertAndFormat.FormatNumber(newNetworth - previousNetworth));
    }

    /// <summary>The id of the reward box. Higher statue levels have better boxes.</summary>
    string BoxId
    {
        get
        {
            var boxNumber = 1 + Math.Max(0, (int)statueLevel);
            return string.Format(CultureInfo.InvariantCulture, BoxFormat, boxNumber);
        }
    }

    async Task LoadStatue(CollectionData collection)
    {
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
        loadedIcon = await HelperCity.LoadStatueIcon(collection.collectionId, statueImage, statueLevel, collection.collectionType, isBase: false);
    }

    /// <summary>Shows the completed collection with a closed reward box, which the player can open.</summary>
    /// <param name="callback">Called when the player has opened the reward box.</param>
    public override void OpenAnimateRewardPage(Action? callback)
    {
        onBoxOpened = callback;
        isOpening = false;
        ShowClosedBox();
        collectRewardGroup.Show();
        Send(new TriggerAudio(GetStatueSound()));

        // the speech appears letter by letter only if the balloon is already visible
        var isFirstCollection = Collections.CurrentData.IsTheFirstCollectionUnlocked();
        ShowSpeech(isFirstCollection ? "first_collection_dialogue" : "collection_dialogue");
    }

    void ShowClosedBox()
    {
        panel.SetActive(true);
        PlaceBox(height: 0, scale: 1);
        rewardsHolder.SetActive(false);
        openBoxButton.Object.SetActive(true);
        collectButton.Object.SetActive(false);
    }

    /// <summary>Sets the size of the box's picture, and its height above the middle of the place for the reward.</summary>
    void PlaceBox(float height, float scale)
    {
        boxHolder.Rect!.AnchoredPosition = new(0, height);
        boxHolder.LocalScale = new(scale);
    }

    /// <summary>Returns the sound of the new statue or, once the player opens the reward box, the sound of the box.</summary>
    protected override PlayAudioData? GetRewardBoxSound() => isOpening ? boxSounds.GetValueOrDefault(BoxId) : GetStatueSound();

    PlayAudioData GetStatueSound()
    {
        var statueSound = statueLevel switch
        {
            StatuesLevel.BRONZE => AudioList.COLLECTIONS_UNLOCK_BRONZE,
            StatuesLevel.SILVER => AudioList.COLLECTIONS_UNLOCK_SILVER,
            StatuesLevel.GOLD => AudioList.COLLECTIONS_UNLOCK_GOLD,
            _ => AudioList.NONE,
        };
        return new() { audioClip = statueSound };
    }

    /// <summary>Opens the reward box, whose content then appears. Further taps are ignored.</summary>
    public void CollectRewards()
    {
        if (isOpening)
            return;

        isOpening = true;
        panel.TweenScale(default, PanelHideSeconds, Ease.QuadIn).OnEnd = () =>
        {
            panel.SetActive(false);
            openBoxButton.Object.SetActive(false);
            SetBoxVisual($"{BoxId}_open").Forget();
            PlayBoxAnimation(onBoxOpened);
        };
    }

    /// <summary>Opens the box with the method of the base class. The override in this class only shows the closed box.</summary>
    void PlayBoxAnimation(Action? callback) => base.OpenAnimateRewardPage(callback);

    protected override bool TryGetBoxAnimator([NotNullWhen(true)] out Animator? animator) => boxAnimators.TryGetValue(BoxId, out animator);

    /// <summary>Shows the rewards from the opened reward box, and a button to close the view. The server has already granted the rewards.</summary>
    public override void FillRewards(RewardValueDataWithString[] rewards, Action? onCloseCallback)
    {
        this.onCloseCallback = onCloseCallback;
        ReturnToPanelWithOpenBox();
        rewardsHolder.SetActive(true);
        rewardsGrid.FillRewards(rewards);

        // hides the rewards, and then reveals them one after another
        rewardsGrid.DisableRewards();
        rewardsGrid.AnimateRewards(RewardsDelay);

        collectButton.Object.SetActive(true);
        if (statueLevel != StatuesLevel.NONE)
            ShowSpeech($"{statueLevel}_completed_dialogue".ToLowerInvariant());
    }

    /// <summary>Moves the open box to its picture in the panel, above the rewards. The panel appears again behind the box.</summary>
    void ReturnToPanelWithOpenBox()
    {
        // makes space for the rewards below the box's picture
        const float pictureScale = 0.62f;
        PlaceBox(height: 50, pictureScale);
        panel.SetActive(true);

        // the model of the box flies to its picture, where it fades out. The picture's place is only known while the panel has its full size
        const float boxScaleAfterFlight = 0.35f;
        panel.LocalScale = Vector3.One;
        boxAnimationPanelTransition?.Hide();
        MoveBoxToItsPicture(boxScaleAfterFlight);

        // the panel grows from nothing when the model has almost arrived
        panel.LocalScale = Vector3.Zero;
        panel.TweenScale(Vector3.One, PanelHideSeconds, Ease.QuadOut, delay: PanelReturnDelay);
    }

    void ShowSpeech(string key) => speechText.ShowText(StringTables.Get(TextTables.Collection, key), withAnimation: true);

    public override void Close()
    {
        collectRewardGroup.Hide();
        var callback = onCloseCallback;
        onCloseCallback = null;

        // adds the rewards to the player's data, which was delayed until now. They fly from this view to the balances
        rewardsGrid.LetRewardsFlyFromCells();
        HelperCore.ApplyDelayedUpdates();
        callback?.Invoke();
    }
}
