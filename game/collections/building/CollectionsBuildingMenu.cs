using Vantor.Tutorial.Requirements;
using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The page of the collections building. Its sub-pages show all collections, the room of one collection, and a single item.</summary>
public partial class CollectionsBuildingMenu : BaseBuildingMenu, IRestorableSelection
{
    public CanvasGroup interactableCanvas = null!;
    public CanvasGroupTransition initialBg = null!;
    public CollectionSelectMenu collectionSelectMenu = null!;
    public CollectionSelectedMenu collectionSelectedMenu = null!;
    public CollectionItemSelectedMenu collectionItemSelectedMenu = null!;

    readonly Listeners listeners = new();

    /// <summary>True once the server has sent the player's collections. Opening the page again doesn't load them a second time.</summary>
    bool loaded;

    public BuildingSaveData? buildingSaveData { get; private set; }

    /// <summary>True once the page is filled and takes taps.</summary>
    public bool isInitialized { get; private set; }

    /// <summary>The index of the collection whose room is open, or null.</summary>
    public int? SelectionIndex
    {
        get
        {
            var selected = Collections.CurrentData.selectedSlotCollection;
            return selected is null ? null : Array.IndexOf(AllCollections, selected.collectionData);
        }
    }

    static CollectionData[] AllCollections => GameData.CollectionSettings.collections;

    static RuntimeCollectionsScriptable Collections => GameData.Get<RuntimeCollectionsScriptable>();

    protected override void OnCreated()
    {
        ReturnToCitySceneWhenLeaving();
        collectionSelectedMenu.SetGoCityCallback(Close);
        collectionItemSelectedMenu.SetGoCityCallback(Close);

        // an item is always placed in the collection's room, even if the player has chosen it on the item's own page
        collectionItemSelectedMenu.onPlaceItem = collectionSelectedMenu.PlaceItemWhenRoomOpens;

        // the item's page can't listen to this event itself until it has been open for the first time
        listeners.Add<OnCollectionItemAdded>(_ => collectionItemSelectedMenu.addedItem = true);
    }

    /// <summary>Makes the game return from the collections' own scene to the city's scene when the player leaves.</summary>
    void ReturnToCitySceneWhenLeaving() => fromOutCity = true;

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Loads the building when the page opens for the first time. Later, opens the previous sub-page, or else the list of collections.</summary>
    public void OnEnterPage()
    {
        if (!loaded)
        {
            Load().Forget();
            return;
        }

        var previousSubPage = GameData.Pages.previousSubPage;
        var hasPreviousSubPage = previousSubPage.Length > 0;
        Send(new TriggerChangeSubPage(hasPreviousSubPage ? previousSubPage : CollectionPageNames.CollectionListPage));
    }

    /// <summary>Loads the player's collections and opens the list of collections. The page ignores taps until then.</summary>
    public override Task Load()
    {
        SetInteractableCanvas(false);
        return LoadCollection();
    }

    async Task LoadCollection()
    {
        StartLoadingAlbum();
        buildingSaveData = GetBuilding(BuildingType.COLLECTION);
        var hasLoaded = await Collections.LoadBuilding(GetBuildingId(BuildingType.COLLECTION) ?? "");
        if (!hasLoaded || IsDestroyed)
            return;

        loaded = true;
        await collectionSelectMenu.GenerateMenu();
        OpenFilledPage();
    }

    /// <summary>Loads the album's data in the background, because the collections building also needs it.</summary>
    static void StartLoadingAlbum() => GameData.PreloadState.LoadBuildingDependencies(BuildingType.COLLECTION);

    /// <summary>Opens the list of collections, and lets the player use the page.</summary>
    void OpenFilledPage()
    {
        SetInteractableCanvas(true);
        isInitialized = true;
        FillMenu();
        Send(new OnPageLoad(Object.Get<UIPage>()!));
    }

    /// <summary>Opens the room of a collection again, after the page was rebuilt.</summary>
    public void RestoreSelection(int index)
    {
        var collectionId = AllCollections[index].collectionId;
        collectionSelectMenu.GetCollectionScrollView().JumpTo(collectionId, CollectionScrollView.Alignment.Middle);
        GetCollectionView(collectionId)?.OpenCollectionPopup();
    }

    /// <summary>Opens the list of collections.</summary>
    public override void FillMenu()
    {
        // the base class unloads this scene when the player returns to the city
        SetUnload(CollectionPageNames.SceneName);

        // uncovers the page, and removes the room that may still be open from before
        initialBg.Hide();
        collectionSelectedMenu.ClearRoom();

        AddHeldBackRewardsToBalances();
        Send(new TriggerChangeSubPage(CollectionPageNames.CollectionListPage));
    }

    /// <summary>Adds rewards to the shown balances that no reward popup has shown until now, such as those for placed Big Five items.</summary>
    static void AddHeldBackRewardsToBalances() => HelperCore.ApplyDelayedUpdates();

    public void SetInteractableCanvas(bool interactable)
    {
        interactableCanvas.IsInteractable = interactable;
        interactableCanvas.CatchesTouches = interactable;
    }

    public bool IsInitialized() => isInitialized;

    /// <summary>Leaves the building and returns to the city. Does nothing while the store is open.</summary>
    public override void LeaveBuilding()
    {
        var isStoreOpen = GameData.Pages.currentPage == StorePageNames.Store;
        if (isStoreOpen)
            return;

        ResetSelection();
        base.LeaveBuilding();

        // this page is closed before the rewards appear, so the routine doesn't belong to it
        World.Routines.Start(AddHeldBackRewardsInCity());
    }

    /// <summary>Adds the rewards when the player can see them. If a monument in the city grows, it shows them itself at the end of its animation.</summary>
    static IEnumerator AddHeldBackRewardsInCity()
    {
        const float secondsUntilMonumentGrows = 1.5f;
        yield return new WaitWhile(static () => WaitRequirementNoLoadingScreen.IsLoadingScreenShown);
        yield return new WaitSeconds(secondsUntilMonumentGrows);
        yield return new WaitWhile(static () => GameData.CityAnimation.IsRunning);
        AddHeldBackRewardsToBalances();
    }

    public override void Exit() => ResetSelection();

    /// <summary>Forgets which tab, collection and item the player has selected.</summary>
    static void ResetSelection()
    {
        Collections.CurrentData.selectedTab = CollectionType.NONE;
        Collections.CurrentData.selectedSubTab = "";
        Collections.CurrentData.ResetSelectedCollection();
        Collections.CurrentData.ResetSelectedItem();
    }

    // --- objects at which tutorials point

    public CellCollectionView? GetCollectionView(string collectionId) => collectionSelectMenu.GetCollectionView(collectionId);

    public CollectionScrollView GetCollectionScrollView() => collectionSelectMenu.GetCollectionScrollView();

    public List<CollectionScrollView> GetCollectionScrollsView() => collectionSelectMenu.GetCollectionScrollsView();

    public PinCollection? GetPinCollection(string itemConfigId) => collectionSelectedMenu.GetPinCollectionByItemId(itemConfigId);

    public void JumpTo(SettingsItemScriptable settingsItemScriptable) => collectionSelectMenu.JumpTo(settingsItemScriptable);

    public SettingsItemScriptable? TryGetAnyItemPlacebleOnCollections() => collectionSelectMenu.TryGetAnyItemPlacebleOnCollections(out var item) ? item : null;
}
