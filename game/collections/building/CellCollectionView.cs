namespace Vantor.UI;

/// <summary>A cell in the grid of collections. It shows the collection's progress, and whether it lacks an item that the storage contains.</summary>
public partial class CellCollectionView : FancyGridViewCell<CollectionItemData, CollectionContext>, IPooled
{
    public Text collectionName = null!, collectionNumber = null!, stateText = null!;
    public Image collectionImage = null!;
    public FillBar collectionBar = null!;
    public CollectionStatueTrailSlot[] statueTrail = [];
    public Button collectionButton = null!;
    public SceneObject lockedGroup = null!, unlockedGroup = null!, notification = null!;
    public BoxGraphic backgroundGradient = null!, card = null!;

    readonly Listeners listeners = new();
    AddressableAsset<Picture>? loadedIcon;
    CollectionItemData? collectionItemData;

    public CollectionState collectionState { get; private set; }

    public override void UpdateContent(CollectionItemData itemData)
    {
        collectionItemData = itemData;
        Context.cellCollections[itemData] = this;
        UpdateCellState();
        UpdateAllVisuals();
    }

    public void OnTakenFromPool() => listeners
        .Add<OnPlayerDataChanged>(_ => UpdateBadgeAndColours())
        .Add<OnCollectionItemAdded>(added =>
        {
            if (!ShowsCollection(added.collectionAddedItem))
                return;

            UseServerRecord();
            UpdateProgress();
            UpdateBadgeAndColours();
        })
        .Add<OnReceivedCollectionReward>(received =>
        {
            if (!ShowsCollection(received.collectionReceiveReward))
                return;

            UseServerRecord();
            UpdateCellState();
            UpdateAllVisuals();
        });

    public void OnReturnedToPool()
    {
        listeners.RemoveAll();
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
        collectionItemData = null;
    }

    bool ShowsCollection(CollectionSaveData save) => collectionItemData?.collectionData.collectionId == save.collectionId;

    /// <summary>
    /// Updates the cell's progress data from the data that the server has sent. Keeps the old data if the server has sent none for this collection.
    /// </summary>
    void UseServerRecord() => collectionItemData!.collectionSaveData =
        GameData.Collections.GetCollectionSaveByCollectionId(collectionItemData.collectionData.collectionId) ?? collectionItemData.collectionSaveData;

    /// <summary>Sets the cell's state. Collections that the player hasn't begun can be opened, except those of the Big Five.</summary>
    void UpdateCellState()
    {
        var item = collectionItemData!;
        var collection = collectionItemData!.collectionData;
        if (item.collectionSaveData is { } save)
            collectionState = save.CanReceiveReward() ? CollectionState.REWARD
                : save.HasCompletedMaxTimes() ? CollectionState.COMPLETED : CollectionState.ACTIVE;
        else if (collection.collectionType == CollectionType.BIG_5)
            collectionState = CollectionState.INACTIVE;
        else
        {
            item.collectionSaveData = new() { collectionId = collection.collectionId, slotsData = collection.slotsData, rewardsData = collection.rewardsData };
            RuntimeCollectionScriptableData.AddSettingsTo(item.collectionSaveData);
            collectionState = CollectionState.ACTIVE;
        }
    }

    void UpdateAllVisuals()
    {
        var item = collectionItemData!;
        var collection = collectionItemData!.collectionData;
        var isOpen = collectionState != CollectionState.INACTIVE;
        collectionNumber.Content = item.order.ToString(CultureInfo.InvariantCulture);
        collectionName.Content = HelperCore.GetLocalizedCollection(collection);
        stateText.Content = StringTables.Get(TextTables.Collection, isOpen ? "ready_collection" : "locked_collection");
        stateText.Object.SetActive(collectionState is CollectionState.INACTIVE or CollectionState.REWARD);
        LoadImage(collection).Forget();
        UpdateProgress();
        UpdateStatueTrail();
        collectionButton.IsInteractable = isOpen;
        lockedGroup.SetActive(!isOpen);
        unlockedGroup.SetActive(isOpen);
        Object.Rect!.SizeDelta = Context.collectionScrollView?.GetCellSize() - new Vector2(CellGap) ?? Object.Rect.SizeDelta;
        UpdateBadgeAndColours();
    }

    async Task LoadImage(CollectionData collection)
    {
        var previous = loadedIcon;
        var level = collectionItemData?.collectionSaveData?.GetInProgressStatueLevel() ?? StatuesLevel.BRONZE;
        var icon = await HelperCity.LoadStatueIcon(collection.collectionId, collectionImage,
            level < 0 ? StatuesLevel.BRONZE : level, collection.collectionType, false);
        HelperCity.ReleaseIcon(previous);
        if (IsDestroyed || collectionItemData?.collectionData != collection)
            HelperCity.ReleaseIcon(icon);
        else
            loadedIcon = icon;
        if (collectionState == CollectionState.INACTIVE)
            collectionImage.Tint = Theme.UndiscoveredTint;
    }

    void UpdateProgress()
    {
        var isOpen = collectionState != CollectionState.INACTIVE;
        collectionBar.SetActiveBar(isOpen && collectionState != CollectionState.REWARD);
        if (!isOpen || collectionItemData?.collectionSaveData is not { } save)
            return;

        collectionBar.SetTargetFillValue(save.GetCurrentProgress());
        var placedCount = save.GetFilledSlotCount();
        var slotCount = save.slotsData.Length;

        // adds the word "placed" for a Big Five collection, so that the number isn't confused with the number of found items on the map
        var isBigFive = collectionItemData.collectionData.collectionType == CollectionType.BIG_5;
        collectionBar.SetText(
            isBigFive ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.Collection, "great_finds_placed"), placedCount, slotCount)
                : $"{placedCount}/{slotCount}");
    }

    void UpdateStatueTrail()
    {
        if (collectionState == CollectionState.INACTIVE)
        {
            Array.ForEach(statueTrail, static slot => slot.parent.SetActive(false));
            return;
        }

        var maxCompletions = collectionItemData!.collectionData.GetMaxCompletionAmount();
        var level = (int)(collectionItemData.collectionSaveData?.GetStatueLevel() ?? StatuesLevel.NONE);
        for (var index = 0; index < statueTrail.Length; index++)
        {
            statueTrail[index].parent.SetActive(maxCompletions + index - statueTrail.Length >= 0);
            statueTrail[index].locked.SetActive(level < index);
            statueTrail[index].unlocked.SetActive(level >= index);
        }
    }

    /// <summary>Shows the badge if the player can place an item, and sets the colours of the card, which depend on the badge.</summary>
    void UpdateBadgeAndColours()
    {
        if (collectionItemData is not { } item)
            return;

        notification.SetActive(item.collectionSaveData is { } save && !save.HasCompletedMaxTimes()
            && save.HasItemToPlaceInCollection(GameData.Inventory));
        ShowRarity(item.collectionData.rarity, isOpen: collectionState != CollectionState.INACTIVE);
    }

    /// <summary>Opens the collection's room. If the player isn't in the collections building, enters the building first.</summary>
    public void OpenCollectionPopup()
    {
        if (collectionItemData is null || collectionState == CollectionState.INACTIVE)
            return;

        if (!HelperCity.IsPlayerInside(BuildingType.COLLECTION))
        {
            HelperCity.GoToCollection(collectionItemData.collectionData);
            return;
        }

        GameData.Collections.SetSelectedItemCollection(collectionItemData);
        Send(new TriggerChangeSubPage(CollectionPageNames.SelectedCollectionPage));
    }

    public Button GetCollectionButton() => collectionButton;
}
