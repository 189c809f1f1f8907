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

    public void SetMilestone(CollectionItemData collectionItemData, bool update)
    {
        if (collectionItemData.collectionData.collectionType == CollectionType.NORMAL || statuesLevel == StatuesLevel.GOLD)
            SetMilestoneUI(collectionItemData.collectionData, collectionItemData.collectionSaveData?.timesCompleted ?? 0, update);
        else
            ResetMilestone();
    }

    public void SetMilestoneUI(CollectionData collectionData, int currentCompletion, bool update)
    {
        SetMilestoneNwValue(collectionData, currentCompletion);
        var completions = collectionData.GetCompletionsToUnlockStatue(statuesLevel);
        rewardText.Localize(new(TextTables.Collection, completions > 1 ? "reward_of_next_statue" : "reward_of_statue"), completions);
        if (!update)
            LoadStatueRewardIcon(collectionData).Forget();
        milestoneTransition.DoTween(true);
    }

    public void SetMilestoneNwValue(CollectionData collectionData, int currentCompletion)
    {
        var isReached = currentCompletion >= collectionData.GetCompletionsToUnlockStatue(statuesLevel);
        milestoneNwValueText.Content = HelperConvertAndFormat.FormatNumber(collectionData.GetNetworthForCompletions((int)statuesLevel + 1));
        milestoneNwValueText.Object.SetActive(!isReached);
        completedImage.SetActive(isReached);
    }

    public async Task LoadStatueRewardIcon(CollectionData collectionData)
    {
        ReleaseIcon();
        var icon = await HelperCity.LoadStatueIcon(collectionData.collectionId, statueRewardImage, statuesLevel, collectionData.collectionType, false);
        ReleaseIcon();
        loadedIcon = icon;
        if (IsDestroyed)
            ReleaseIcon();
    }

    public void OpenRewardFloating() => rewardFloatingTransition.DoTween(true);

    public void CloseRewardFloating()
    {
        if (rewardFloatingTransition.hasEntered)
            rewardFloatingTransition.DoTween(false);
    }

    public void ResetMilestone()
    {
        milestoneTransition.SetState(false);
        rewardFloatingTransition.SetState(false);
        ReleaseIcon();
    }

    public void ReleaseIcon() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
