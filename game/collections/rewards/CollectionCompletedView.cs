namespace Vantor.UI;

/// <summary>The message that a Big Five collection is complete. It closes by itself.</summary>
public partial class CollectionCompletedView : Component
{
    public GroupTransition groupTransition = null!;
    public Image collectionImage = null!;
    public Text collectionName = null!, collectionNetworthText = null!;

    /// <summary>The seconds after which the message closes by itself.</summary>
    public float timeToClose = 3;

    AddressableAsset<Picture>? loadedIcon;
    Action? callbackClose;

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);

    /// <summary>Fills the message with a completed collection.</summary>
    /// <param name="callbackClose">Called when the message has closed.</param>
    public void Fill(CollectionData collectionData, CollectionSaveData collectionSaveData, Action callbackClose)
    {
        this.callbackClose = callbackClose;
        collectionName.Content = HelperCore.GetLocalizedCollection(collectionData);
        var networth = GameData.CollectionSettings.GetCollectionCurrentSumNW(collectionData, collectionSaveData);
        collectionNetworthText.Content = HelperConvertAndFormat.FormatNumberWithIcon(networth, EnumIcons.NET_WORTH);
        LoadStatueImage(collectionData, collectionSaveData.GetInProgressStatueLevel()).Forget();
    }

    async Task LoadStatueImage(CollectionData collection, StatuesLevel level)
    {
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
        loadedIcon = await HelperCity.LoadStatueIcon(collection.collectionId, collectionImage, level, collection.collectionType, isBase: false);
    }

    public void Open()
    {
        groupTransition.Show();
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
        groupTransition.Hide();

        // forgets the callback, so that it is called only once
        var callback = callbackClose;
        callbackClose = null;
        callback?.Invoke();
    }
}
