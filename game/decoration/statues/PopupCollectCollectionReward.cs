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

    /// <summary>The seconds in which the panel disappears before the chest opens.</summary>
    const float PanelHideSeconds = 0.2f;

    string mysteryBoxIconId = "";
    AddressableAsset<Picture>? loadedIcon;

    /// <summary>True if the player has opened the chest.</summary>
    bool isChestOpened;

    /// <summary>True from the server's answer until the popup closes.</summary>
    bool areRewardsShown;

    /// <summary>Shows the closed chest for the selected collection.</summary>
    public void Fill()
    {
        isChestOpened = false;
        areRewardsShown = false;
        var collection = GameData.Collections.selectedCollectionData;
        var save = GameData.Collections.selectedCollectionSaveData;
        if (collection is null || save is null)
            return;

        collectionName.Content = HelperCore.GetLocalizedCollection(collection);
        var newStatueLevel = save.GetInProgressStatueLevel();
        mysteryBoxIconId = HelperCore.GetMysteryBoxIconForStatueLevel(newStatueLevel);
        LoadBoxPicture().Forget();
        collectionPanelLoreComponent.Fill();
        announcementTransition.Show();
    }

    /// <summary>Loads the picture of the closed chest, and shows it.</summary>
    async Task LoadBoxPicture()
    {
        ReleaseBoxPicture();
        var icon = new AddressableAsset<Picture>(mysteryBoxIconId);
        loadedIcon = icon;

        var picture = await icon.Load();
        var isStillNeeded = icon == loadedIcon;
        if (picture is not null && isStillNeeded)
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

    /// <summary>Opens the chest, and then asks the server for the rewards. Does nothing if the chest is already open.</summary>
    public void CollectRewards()
    {
        if (isChestOpened)
            return;

        isChestOpened = true;
        announcementTransition.Hide();
        var openChestPictureId = $"{mysteryBoxIconId}_open";
        SetBoxVisual(openChestPictureId).Forget();
        CallLater(PanelHideSeconds, PlayChestAnimationAndRequestRewards);
    }

    void PlayChestAnimationAndRequestRewards() => OpenAnimateRewardPage(onEndAnimationCallback: SetRequestPostCollectRewardCollection);

    void SetRequestPostCollectRewardCollection() => RequestRewards().Forget();

    /// <summary>Asks the server for the collection's reward, and shows it.</summary>
    async Task RequestRewards()
    {
        var save = GameData.Collections.selectedCollectionSaveData;
        if (save is null)
            return;

        SelectCollectionBuilding();
        try
        {
            var result = await GameData.Collections.CollectRewardCollection(save.collectionId);
            if (!result.TryGetResponse(out var response) || response.collectionData is null)
                return;

            areRewardsShown = true;
            ShowRewards(response.collectionData);
        }
        finally
        {
            var isRequestRefused = !areRewardsShown;
            if (isRequestRefused && !IsDestroyed)
                HideOpenChest();
        }
    }

    /// <summary>Hides the chest after an error. When the player closes the error message, this popup opens again with the closed chest.</summary>
    void HideOpenChest()
    {
        boxAnimationPanelTransition?.Hide();
        rewardViewTransition.Hide();
    }

    /// <summary>Selects the building with the player's collections, because each request about collections contains its id.</summary>
    static void SelectCollectionBuilding()
    {
        var collectionBuilding = GameData.PlayerCity.GetBuildingSaveData(BuildingType.COLLECTION, BuildingStatus.NORMAL);
        if (collectionBuilding is not null)
            GameData.Collections.playerBuildingId = collectionBuilding.playerBuildingId;
    }

    /// <summary>Shows the rewards, and stores the collection's new progress.</summary>
    void ShowRewards(CollectionSaveData collectedSave)
    {
        // the open chest hides the city now
        FindMonument(collectedSave.collectionId)?.RemoveCraneAndChest();

        FillRewards(collectedSave.rewardsData, onCloseCallback: null);
        RuntimeCollectionScriptableData.LinkToSettings(collectedSave);
        Send(new OnReceivedCollectionReward(GameData.Collections.UpdateCollectSave(collectedSave)));
    }

    public void ClosePopup() => Close();

    /// <summary>Opens the chest if it is still closed. If its rewards are already shown, replaces this popup by the one with the monument's photo.</summary>
    public override void Close()
    {
        if (!areRewardsShown)
        {
            CollectRewards();
            return;
        }

        areRewardsShown = false;
        LetRewardsWaitForCity();
        base.Close();
        CompleteMonument();
        Send(new TriggerOpenPopup(DecorationPageNames.MonumentPhoto, closeCurrentOpenPopup: true));
    }

    /// <summary>Lets the rewards appear at the monument when the player has closed the photo, which would cover them.</summary>
    static void LetRewardsWaitForCity()
    {
        if (GameData.Collections.selectedCollectionSaveData is { } save)
            FindMonument(save.collectionId)?.LetNextRewardsAppearHere();
    }

    /// <summary>Completes the collection's monument on the server.</summary>
    static void CompleteMonument()
    {
        var save = GameData.Collections.selectedCollectionSaveData;
        if (save is null)
            return;

        var monument = FindMonument(save.collectionId);
        var record = monument?.statueBuildingSave;
        if (monument is null || record is null)
            return;

        monument.OnEndRepairStatue();
        SendCompletedStatue(record);
    }

    /// <summary>Returns the monument of a collection, which has the collection's id.</summary>
    static StatueBuildingView? FindMonument(string collectionId) => GameData.City.GetStatueBuildingByConfigId(collectionId) as StatueBuildingView;

    /// <summary>Sends the event after which CityStatuesSystem asks the server to complete a monument.</summary>
    static void SendCompletedStatue(StatueBuildingSaveData record) => Send(new OnCompleteRepairStatue(record));
}
