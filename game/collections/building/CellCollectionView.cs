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

    /// <summary>True if the player can open the collection's room.</summary>
    bool IsOpen => collectionState != CollectionState.INACTIVE;

    /// <summary>True if a text about the collection's state takes the place of the progress bar.</summary>
    bool HasStateText => collectionState is CollectionState.INACTIVE or CollectionState.REWARD;

    BoxGraphic PictureFrame { get => backgroundGradient; set => backgroundGradient = value; }

    /// <summary>Shows a collection in this cell.</summary>
    public override void UpdateContent(CollectionItemData itemData)
    {
        // for a new collection, the bar begins to grow at 0
        var isNewCollection = collectionItemData?.collectionData != itemData.collectionData;
        if (isNewCollection)
            collectionBar.ResetBar();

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

    /// <summary>Updates the cell after the player has received a reward. The collection then either begins again or is complete.</summary>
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

    /// <summary>Sets the cell's state. A collection that the player hasn't begun can be opened, unless it belongs to the Big Five.</summary>
    void UpdateCellState()
    {
        var item = collectionItemData!;
        var isBigFive = item.collectionData.collectionType == CollectionType.BIG_5;
        if (!isBigFive)
            item.collectionSaveData ??= CreateEmptySave(item.collectionData);

        collectionState = item.collectionSaveData is { } save ? GetState(save) : CollectionState.INACTIVE;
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

        // adds the statue and the items of the slots
        RuntimeCollectionScriptableData.LinkToSettings(save);
        return save;
    }

    void UpdateAllVisuals()
    {
        var item = collectionItemData!;
        collectionNumber.Content = item.order.ToString(CultureInfo.InvariantCulture);
        collectionName.Content = HelperCore.GetLocalizedCollection(item.collectionData);
        UpdateStateText();

        LoadImage(item.collectionData).Forget();
        UpdateProgress();
        UpdateStatueTrail();

        collectionButton.IsInteractable = IsOpen;
        lockedGroup.SetActive(!IsOpen);
        unlockedGroup.SetActive(IsOpen);

        // fills the cell's place in the grid, except for the gap to its neighbours
        if (Context.collectionScrollView is { } grid)
            Object.Rect!.SizeDelta = grid.GetCellSize() - new Vector2(CellGap);
        UpdateBadgeAndColours();
    }

    /// <summary>Says that the collection is still locked, or that its reward can be collected.</summary>
    void UpdateStateText()
    {
        stateText.Content = StringTables.Get(TextTables.Collection, IsOpen ? "ready_collection" : "locked_collection");
        stateText.Object.SetActive(HasStateText);
    }

    /// <summary>Loads the picture of the statue that the player gets for completing the collection the next time.</summary>
    async Task LoadImage(CollectionData collection)
    {
        var previousIcon = loadedIcon;
        var nextLevel = collectionItemData?.collectionSaveData?.GetInProgressStatueLevel() ?? StatuesLevel.BRONZE;
        var newIcon = await HelperCity.LoadStatueIcon(collection.collectionId, collectionImage, nextLevel, collection.collectionType, isBase: false);
        HelperCity.ReleaseIcon(previousIcon);

        // the cell may show another collection now, because cells are reused
        var isStillShown = !IsDestroyed && collectionItemData?.collectionData == collection;
        if (isStillShown)
            loadedIcon = newIcon;
        else
            HelperCity.ReleaseIcon(newIcon);

        // replaces the tint that LoadStatueIcon has set
        if (!IsOpen)
            collectionImage.Tint = Theme.UndiscoveredTint;
    }

    /// <summary>Shows how many slots of the collection are filled.</summary>
    void UpdateProgress()
    {
        collectionBar.SetActiveBar(!HasStateText);
        if (!IsOpen)
            return;
        if (collectionItemData?.collectionSaveData is not { } save)
            return;

        var placedCount = save.GetFilledSlotCount();
        var slotCount = save.slotsData.Length;
        collectionBar.SetTargetFillValue(save.GetCurrentProgress());

        // a Big Five collection says "2 of 5 in place", because the map shows another number: that of the found items
        var isBigFive = collectionItemData.collectionData.collectionType == CollectionType.BIG_5;
        if (isBigFive)
            collectionBar.SetText(TextFormat.FillPlaceholders(StringTables.Get(TextTables.Collection, "great_finds_placed"), placedCount, slotCount));
        else
            collectionBar.SetText($"{placedCount}/{slotCount}");
    }

    /// <summary>Shows which of the statue's levels (bronze, silver and gold) the player has reached. A locked collection shows none.</summary>
    void UpdateStatueTrail()
    {
        if (!IsOpen)
        {
            Array.ForEach(statueTrail, static sign => sign.parent.SetActive(false));
            return;
        }

        // a statue has either all three levels or only gold
        var hasOnlyGold = collectionItemData!.collectionData.GetMaxCompletionAmount() == 1;
        var reachedLevel = (int)(collectionItemData.collectionSaveData?.GetStatueLevel() ?? StatuesLevel.NONE);
        for (var level = 0; level < statueTrail.Length; level++)
        {
            var sign = statueTrail[level];
            var isReached = level <= reachedLevel;
            sign.parent.SetActive(!hasOnlyGold || level == (int)StatuesLevel.GOLD);
            sign.locked.SetActive(!isReached);
            sign.unlocked.SetActive(isReached);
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
        UpdateColours(item.collectionData.rarity, canPlaceItem);
    }

    /// <summary>Opens the collection's room. If the player isn't in the collections building, enters the building first.</summary>
    public void OpenCollectionPopup()
    {
        if (collectionItemData is null || !IsOpen)
            return;

        if (HelperCity.IsPlayerInside(BuildingType.COLLECTION))
            OpenRoom(collectionItemData).Forget();
        else
            HelperCity.GoToCollection(collectionItemData.collectionData);
    }

    /// <summary>Opens the room of a collection as soon as it is loaded. Until then, the player sees the list.</summary>
    async Task OpenRoom(CollectionItemData collection)
    {
        GameData.Collections.SetSelectedItemCollection(collection);
        if (World.Scenes.Find<Collection3DController>() is { } rooms)
            await rooms.PrepareRoom();

        // the player may have left the building meanwhile
        var isStillSelected = !IsDestroyed && GameData.Collections.selectedSlotCollection == collection;
        if (isStillSelected)
            Send(new TriggerChangeSubPage(CollectionPageNames.SelectedCollectionPage));
    }

    public Button GetCollectionButton() => collectionButton;
}
