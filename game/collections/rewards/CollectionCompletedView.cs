namespace Vantor.UI;

/// <summary>The message that a Big Five collection is complete. It closes by itself.</summary>
public partial class CollectionCompletedView : Component
{
    public GroupTransition groupTransition = null!;
    public Image collectionImage = null!;
    public Text collectionName = null!, collectionNetworthText = null!;
    public float timeToClose = 3;

    AddressableAsset<Picture>? loadedIcon;
    Action? callbackClose;

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);

    public void Fill(CollectionData collectionData, CollectionSaveData collectionSaveData, Action callbackClose)
    {
        this.callbackClose = callbackClose;
        collectionName.Content = HelperCore.GetLocalizedCollection(collectionData);
        collectionNetworthText.Content = HelperConvertAndFormat.FormatNumberWithIcon(
            GameData.CollectionSettings.GetCollectionCurrentSumNW(collectionData, collectionSaveData), EnumIcons.NET_WORTH);
        Load().Forget();

        async Task Load()
        {
            loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
            loadedIcon = await HelperCity.LoadStatueIcon(collectionData.collectionId, collectionImage,
                collectionSaveData.GetInProgressStatueLevel(), collectionData.collectionType, false);
        }
    }

    public void Open()
    {
        groupTransition.DoTween(true);
        HelperCore.TriggerAudio(AudioList.AUCTION_BIG_5_REVEAL);
        StartRoutine(CloseLater());
    }

    IEnumerator CloseLater()
    {
        yield return new WaitSeconds(timeToClose);
        Close();
    }

    public void Close()
    {
        groupTransition.DoTween(false);
        var callback = callbackClose;
        callbackClose = null;
        callback?.Invoke();
    }
}
