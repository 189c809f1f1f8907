namespace Vantor;

/// <summary>
/// One level of a collection's statue (bronze, silver or gold). It shows the net worth that the player gets for this level, or a check mark if it is reached.
/// </summary>
public partial class CollectionStatueMilestoneView : Component
{
    public StatuesLevel statuesLevel = StatuesLevel.NONE;
    public Image statueRewardImage = null!;
    public SceneObject completedImage = null!;
    public Text milestoneNwValueText = null!, rewardText = null!;
    public GroupTransition milestoneTransition = null!, rewardFloatingTransition = null!;

    readonly Listeners listeners = new();
    AddressableAsset<Picture>? loadedIcon;

    protected override void OnCreated() => listeners.Add<OnStartClick>(_ => CloseRewardFloating());

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        ReleaseIcon();
    }

    /// <summary>Shows the milestone for a collection, or hides it if the collection's statue doesn't have this level.</summary>
    /// <param name="update">True if the milestone already shows this collection.</param>
    public void SetMilestone(CollectionItemData collectionItemData, bool update)
    {
        // only normal collections also have a bronze and a silver statue
        var collection = collectionItemData.collectionData;
        var hasThisLevel = collection.collectionType == CollectionType.NORMAL || statuesLevel == StatuesLevel.GOLD;

        var timesCompleted = collectionItemData.collectionSaveData?.timesCompleted ?? 0;
        if (hasThisLevel)
            SetMilestoneUI(collection, timesCompleted, update);
        else
            ResetMilestone();
    }

    /// <summary>Shows the statue, its net worth, and how often the collection must be completed for it.</summary>
    /// <param name="currentCompletion">How often the player has completed the collection.</param>
    /// <param name="update">True if the milestone already shows this collection. Its icon then isn't loaded again.</param>
    public void SetMilestoneUI(CollectionData collectionData, int currentCompletion, bool update)
    {
        SetMilestoneNwValue(collectionData, currentCompletion);

        var neededCompletions = collectionData.GetCompletionsToUnlockStatue(statuesLevel);
        var textKey = neededCompletions > 1 ? "reward_of_next_statue" : "reward_of_statue";
        rewardText.Localize(new(TextTables.Collection, textKey), neededCompletions);

        if (!update)
            LoadStatueRewardIcon(collectionData).Forget();
        milestoneTransition.Show();
    }

    /// <summary>Shows the net worth of this statue level, or a check mark if the level is reached.</summary>
    public void SetMilestoneNwValue(CollectionData collectionData, int currentCompletion)
    {
        var isReached = currentCompletion >= collectionData.GetCompletionsToUnlockStatue(statuesLevel);
        milestoneNwValueText.Content = HelperConvertAndFormat.FormatNumber(collectionData.GetNetworthForCompletions((int)statuesLevel + 1));
        milestoneNwValueText.Object.SetActive(!isReached);
        completedImage.SetActive(isReached);
    }

    /// <summary>Replaces the icon of the previous collection's statue by that of a new one.</summary>
    public async Task LoadStatueRewardIcon(CollectionData collectionData)
    {
        ReleaseIcon();
        var newIcon = await HelperCity.LoadStatueIcon(
            collectionData.collectionId, statueRewardImage, statuesLevel, collectionData.collectionType, isBase: false);

        // another call of this method may have loaded an icon meanwhile
        ReleaseIcon();

        if (IsDestroyed)
            HelperCity.ReleaseIcon(newIcon);
        else
            loadedIcon = newIcon;
    }

    /// <summary>Shows how often the collection must be completed for this statue.</summary>
    public void OpenRewardFloating() => rewardFloatingTransition.Show();

    public void CloseRewardFloating()
    {
        if (rewardFloatingTransition.hasEntered)
            rewardFloatingTransition.Hide();
    }

    /// <summary>Hides the milestone.</summary>
    public void ResetMilestone()
    {
        milestoneTransition.SetState(false);
        rewardFloatingTransition.SetState(false);
        ReleaseIcon();
    }

    public void ReleaseIcon() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
