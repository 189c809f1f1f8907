using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Base class for tests in the collections building, for a player who has collections in every state.</summary>
public abstract class CollectionsGameTest() : CityGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>A collection that lacks only one item.</summary>
    protected const string AlmostCompleteCollection = "garage_band";

    /// <summary>The item that <see cref="AlmostCompleteCollection"/> lacks. The player has it in the storage.</summary>
    protected const string LastMissingItem = "squeezebox";

    protected static RuntimeCollectionScriptableData Collections => GameData.Collections;

    protected CollectionsBuildingMenu EnterCollections()
    {
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        return World.Scenes.Find<CollectionsBuildingMenu>()!;
    }

    /// <summary>Opens the room of a collection from the list of collections.</summary>
    protected void OpenCollection(CollectionsBuildingMenu menu, string collectionId)
    {
        // scrolls the list to the collection, which the menu finds by one of its items
        var firstItem = GameData.CollectionSettings.GetCollectionDataById(collectionId)!.slotsData[0].itemConfig!;
        menu.JumpTo(firstItem);
        RunSteps(10);

        Press(menu.GetCollectionView(collectionId)!.GetCollectionButton());
        RunUntil(() => menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
        RunSeconds(1.5f);
    }

    /// <summary>Returns the plus button that places an item in the open collection.</summary>
    protected static Button GetPlaceButton(CollectionsBuildingMenu menu, string itemConfigId) =>
        menu.GetPinCollection(itemConfigId)!.GetAddItemObject().GetInBranch<Button>()!;

    /// <summary>Places an item in the open collection, and waits until the item's page has opened.</summary>
    protected void PlaceItem(CollectionsBuildingMenu menu, string itemConfigId)
    {
        Press(GetPlaceButton(menu, itemConfigId));
        RunUntil(() => menu.collectionItemSelectedMenu.goCityButtonTransition is { hasEntered: true, Object.IsActiveInHierarchy: true });
        RunSeconds(0.5f);
    }

    /// <summary>Closes the page that opens after an item has been placed in a collection.</summary>
    protected void ClosePlacedItemPage(CollectionsBuildingMenu menu) => Press(menu.collectionItemSelectedMenu.goCityButtonTransition.Object.Get<Button>()!);
}
