using System.Diagnostics.CodeAnalysis;

namespace Vantor.UI;

/// <summary>
/// A popup with the reward for a complete Big Five collection: a chest beside the collection's monument. An attempt to close the popup opens the chest.
/// </summary>
public partial class PopupCollectCollectionReward : RewardsView
{
    public CollectionPanelLoreComponent collectionPanelLoreComponent = null!;
    public Image mysteryBoxIcon = null!;
    public Text collectionName = null!;

    /// <summary>Shows and hides the panel with the closed chest and the collection's story.</summary>
    public BaseTransition announcementTransition = null!;
    public ButtonUI openButton = null!;

    string mysteryBoxIconId = "";
    AddressableAsset<Picture>? loadedIcon;
    bool isCollecting, isPaid;

    public void Fill()
    {
        isCollecting = false;
        isPaid = false;
        if (GameData.Collections is not { selectedCollectionData: { } collection, selectedCollectionSaveData: { } save })
            return;

        collectionName.Content = HelperCore.GetLocalizedCollection(collection);
        mysteryBoxIconId = HelperCore.GetMysteryBoxIconForStatueLevel(save.GetInProgressStatueLevel());
        LoadBoxPicture().Forget();
        collectionPanelLoreComponent.Fill();
        announcementTransition.DoTween(true);
    }

    async Task LoadBoxPicture()
    {
        ReleaseBoxPicture();
        var loading = loadedIcon = new(mysteryBoxIconId);
        if (await loading.Load() is { } picture && loading == loadedIcon)
            mysteryBoxIcon.Picture = picture;
    }

    void ReleaseBoxPicture() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ReleaseBoxPicture();
    }

    protected override bool TryGetBoxAnimator([NotNullWhen(true)] out Animator? animator) => boxAnimators.TryGetValue(mysteryBoxIconId, out animator);

    protected override PlayAudioData? GetRewardBoxSound() => boxSounds.GetValueOrDefault(mysteryBoxIconId);

    /// <summary>Opens the chest. Further taps are ignored.</summary>
    public void CollectRewards()
    {
        if (isCollecting)
            return;

        isCollecting = true;
        announcementTransition.DoTween(false);
        SetBoxVisual($"{mysteryBoxIconId}_{TRIGGER_OPEN}").Forget();
        OpenAnimateRewardPage(() => SetRequestPostCollectRewardCollection().Forget());
    }

    async Task SetRequestPostCollectRewardCollection()
    {
        if (GameData.Collections.selectedCollectionSaveData is not { } save)
            return;

        GameData.Collections.playerBuildingId = GameData.PlayerCity
            .GetBuildingSaveData(BuildingType.COLLECTION, BuildingStatus.NORMAL)?.playerBuildingId ?? GameData.Collections.playerBuildingId;
        try
        {
            if (await GameData.Collections.CollectRewardCollection(save.collectionId) is not { isSuccess: true, Result.collectionData: { } collectedSave })
                return;

            isPaid = true;
            FillRewards(collectedSave.rewardsData, null);
            RuntimeCollectionScriptableData.AddSettingsTo(collectedSave);
            Send(new OnReceivedCollectionReward(GameData.Collections.UpdateCollectSave(collectedSave)));
        }
        finally
        {
            // hides the opened chest if the server has refused the request. Fill shows the closed one again after the error message
            if (!isPaid && !IsDestroyed)
            {
                boxAnimationPanelTransition?.DoTween(false);
                rewardViewTransition.DoTween(false);
            }
        }
    }

    public void ClosePopup() => Close();

    public override void Close()
    {
        if (!isPaid)
        {
            CollectRewards();
            return;
        }

        isPaid = false;
        base.Close();
        Send(new TriggerCheckAndUpdate());
        SendCompletedStatue();
        Send(new TriggerOpenPopup(DecorationPageNames.MonumentPhoto, closeCurrentOpenPopup: true));
    }

    static void SendCompletedStatue()
    {
        if (GameData.Collections.selectedCollectionSaveData is not { } save
            || GameData.City.GetStatueBuildingByConfigId(save.collectionId)
                is not StatueBuildingView { statueBuildingSave: { } record } statue)
            return;

        statue.OnEndRepairStatue();
        Send(new OnCompleteRepairStatue(record));
    }
}
