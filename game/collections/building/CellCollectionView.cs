namespace Vantor.UI;

/// <summary>A cell in the grid of collections. It shows the collection's progress, and whether it lacks an item that the storage contains.</summary>
public partial class CellCollectionView : FancyGridViewCell<CollectionItemData, CollectionContext>, IPooled
{
    public Text collectionName = null!, collectionNumber = null!, stateText = null!;
    public Image collectionImage = null!;
    public FillBar collectionBar = null!;

    /// <summary>The signs of the statue levels bronze, silver and gold.</summary>
    public CollectionStatueTrailSlot[] statueTrail = [];
    public Button collectionButton = null!;
    public SceneObject lockedGroup = null!, unlockedGroup = null!;

    /// <summary>The badge that is shown while the player can place an item in the collection.</summary>
    public SceneObject notification = null!;
    public BoxGraphic backgroundGradient = null!, card = null!;

    readonly Listeners listeners = new();
    AddressableAsset<Picture>? loadedIcon;
    CollectionItemData? collectionItemData;

    public CollectionState collectionState { get; private set; }

    /// <summary>Shows a collection in this cell.</summary>
    public override void UpdateContent(CollectionItemData itemData)
    {
        collectionItemData = itemData;
        Context.cellCollections[itemData] = this;
        UpdateCellState();
        UpdateAllVisuals();
    }

    public void OnTakenFromPool() => listeners
        .Add<OnPlayerDataChanged>(_ => UpdateBadgeAndColours())
        .Add<OnCollectionItemAdded>(UpdateAfterPlacedItem)
        .Add<OnReceivedCollectionReward>(UpdateAfterReward);

    void UpdateAfterPlacedItem(OnCollectionItemAdded added)
    {
        if (!ShowsCollection(added.collectionAddedItem))
            return;

        UpdateCollectionSave();
        UpdateProgress();
        UpdateBadgeAndColours();
    }

    void UpdateAfterReward(OnReceivedCollectionReward received)
    {
        if (!ShowsCollection(received.collectionReceiveReward))
            return;

        UpdateCollectionSave();
        UpdateCellState();
        UpdateAllVisuals();
    }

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
    void UpdateCollectionSave()
    {
        var item = collectionItemData!;
        var newSave = GameData.Collections.GetCollectionSaveByCollectionId(item.collectionData.collectionId);
        item.collectionSaveData = newSave ?? item.collectionSaveData;
    }

    /// <summary>Sets the cell's state. Collections that the player hasn't begun can be opened, except those of the Big Five.</summary>
    void UpdateCellState()
    {
        var item = collectionItemData!;
        if (item.collectionSaveData is { } save)
            collectionState = GetState(save);
        else if (item.collectionData.collectionType == CollectionType.BIG_5)
            collectionState = CollectionState.INACTIVE;
        else
        {
            item.collectionSaveData = CreateEmptySave(item.collectionData);
            collectionState = CollectionState.ACTIVE;
        }
    }

    static CollectionState GetState(CollectionSaveData save)
    {
        if (save.CanReceiveReward())
            return CollectionState.REWARD;

        return save.HasCompletedMaxTimes() ? CollectionState.COMPLETED : CollectionState.ACTIVE;
    }

    /// <summary>Creates the progress data of a collection in which the player hasn't placed any item yet.</summary>
    static CollectionSaveData CreateEmptySave(CollectionData collection)
    {
        var save = new CollectionSaveData
        {
            collectionId = collection.collectionId,
            slotsData = collection.slotsData,
            rewardsData = collection.rewardsData,
        };
        RuntimeCollectionScriptableData.AddSettingsTo(save);
        return save;
    }

    void UpdateAllVisuals()
    {
        var item = collectionItemData!;
        var collection = item.collectionData;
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

        if (Context.collectionScrollView is { } grid)
            Object.Rect!.SizeDelta = grid.GetCellSize() - new Vector2(CellGap);
        UpdateBadgeAndColours();
    }

    /// <summary>Loads the picture of the statue that the player gets for completing the collection the next time.</summary>
    async Task LoadImage(CollectionData collection)
    {
        var previousIcon = loadedIcon;
        var nextLevel = collectionItemData?.collectionSaveData?.GetInProgressStatueLevel() ?? StatuesLevel.BRONZE;
        var shownLevel = nextLevel == StatuesLevel.NONE ? StatuesLevel.BRONZE : nextLevel;
        var icon = await HelperCity.LoadStatueIcon(collection.collectionId, collectionImage, shownLevel, collection.collectionType, isBase: false);
        HelperCity.ReleaseIcon(previousIcon);

        // the cell may show another collection now, because cells are reused
        var isStillShown = !IsDestroyed && collectionItemData?.collectionData == collection;
        if (isStillShown)
            loadedIcon = icon;
        else
            HelperCity.ReleaseIcon(icon);

        if (collectionState == CollectionState.INACTIVE)
            collectionImage.Tint = Theme.UndiscoveredTint;
    }

    /// <summary>Shows how many slots of the collection are filled. Hides this while a reward can be collected.</summary>
    void UpdateProgress()
    {
        var isOpen = collectionState != CollectionState.INACTIVE;
        collectionBar.SetActiveBar(isOpen && collectionState != CollectionState.REWARD);
        if (!isOpen)
            return;
        if (collectionItemData?.collectionSaveData is not { } save)
            return;

        var placedCount = save.GetFilledSlotCount();
        var slotCount = save.slotsData.Length;
        collectionBar.SetTargetFillValue(save.GetCurrentProgress());

        // adds the word "placed" for a Big Five collection, so that the number isn't confused with the number of found items on the map
        if (collectionItemData.collectionData.collectionType == CollectionType.BIG_5)
            collectionBar.SetText(TextFormat.FillPlaceholders(StringTables.Get(TextTables.Collection, "great_finds_placed"), placedCount, slotCount));
        else
            collectionBar.SetText($"{placedCount}/{slotCount}");
    }

    /// <summary>Shows which levels of the statue are reached. If the statue has fewer than three levels, the lowest ones are hidden.</summary>
    void UpdateStatueTrail()
    {
        if (collectionState == CollectionState.INACTIVE)
        {
            Array.ForEach(statueTrail, static slot => slot.parent.SetActive(false));
            return;
        }

        var levelCount = collectionItemData!.collectionData.GetMaxCompletionAmount();
        var lowestLevel = statueTrail.Length - levelCount;
        var reachedLevel = (int)(collectionItemData.collectionSaveData?.GetStatueLevel() ?? StatuesLevel.NONE);
        for (var level = 0; level < statueTrail.Length; level++)
        {
            var isReached = level <= reachedLevel;
            statueTrail[level].parent.SetActive(level >= lowestLevel);
            statueTrail[level].locked.SetActive(!isReached);
            statueTrail[level].unlocked.SetActive(isReached);
        }
    }

    /// <summary>Shows the badge if the player can place an item, and sets the colours of the card, which depend on the badge.</summary>
    void UpdateBadgeAndColours()
    {
        if (collectionItemData is not { } item)
            return;

        var save = item.collectionSaveData;
        var canPlaceItem = save is not null && !save.HasCompletedMaxTimes() && save.HasItemToPlaceInCollection(GameData.Inventory);
        notification.SetActive(canPlaceItem);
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
