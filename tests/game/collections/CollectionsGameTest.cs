using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Base class for tests in the collections building, for a player who has collections in every state.</summary>
public abstract class CollectionsGameTest() : CityGameTest(SamplePlayerProgress.Middle)
{
    protected static RuntimeCollectionScriptableData Collections => GameData.Collections;

    protected CollectionsBuildingMenu EnterCollections()
    {
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, true, true);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        return World.Scenes.Find<CollectionsBuildingMenu>()!;
    }

    protected void OpenCollection(CollectionsBuildingMenu menu, string collectionId)
    {
        menu.JumpTo(GameData.CollectionSettings.GetCollectionDataById(collectionId)!.slotsData[0].itemConfig!);
        RunSteps(10);
        Press(menu.GetCollectionView(collectionId)!.GetCollectionButton());
        RunUntil(() => menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
        RunSeconds(1.5f);
    }

    protected void PlaceItem(CollectionsBuildingMenu menu, string itemConfigId)
    {
        Press(menu.GetPinCollection(itemConfigId)!.GetAddItemObject().GetInBranch<Button>()!);
        RunUntil(() => menu.collectionItemSelectedMenu.goCityButtonTransition is { hasEntered: true, Object.IsActiveInHierarchy: true });
        RunSeconds(0.5f);
    }

    /// <summary>Closes the page that opens after an item has been placed in a collection.</summary>
    protected void ClosePlacedItemPage(CollectionsBuildingMenu menu) => Press(menu.collectionItemSelectedMenu.goCityButtonTransition.Object.Get<Button>()!);
}
