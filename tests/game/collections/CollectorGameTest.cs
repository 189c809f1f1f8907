using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Base class for tests in the collections building, with a player who has collections in every state.</summary>
public abstract class CollectorGameTest() : CityGameTest(SampleProgress.Middle)
{
    protected static RuntimeCollectionScriptableData Collections => Containers.Get<RuntimeCollectionsScriptable>().CurrentData;

    protected CollectionsBuildingMenu Enter()
    {
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, true, true);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        Rest(60);
        return World.Scenes.Find<CollectionsBuildingMenu>()!;
    }

    protected void Open(CollectionsBuildingMenu menu, string collectionId)
    {
        menu.JumpTo(Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collectionId)!.slotsData[0].itemConfig!);
        Rest(10);
        Press(menu.GetCollectionView(collectionId)!.GetCollectionButton());
        RunUntil(() => menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
        Rest(90);
    }

    protected void Place(CollectionsBuildingMenu menu, string find)
    {
        Press(menu.GetPinCollection(find)!.GetAddItemObject().GetInBranch<Button>()!);
        RunUntil(() => menu.collectionItemSelectedMenu.goCityButtonTransition is { hasEntered: true, Object.ActiveInHierarchy: true });
        Rest(30);
    }

    /// <summary>Closes the page that opens after an item was placed in a collection.</summary>
    protected void GoOn(CollectionsBuildingMenu menu) => Press(menu.collectionItemSelectedMenu.goCityButtonTransition.Object.Get<Button>()!);
}
