namespace Vantor;

/// <summary>Registers the collections building, the album of all items, and the data that both need.</summary>
public sealed class CollectionsFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register(CollectionPageNames.SceneName, static _ => CollectionsScene.BuildScene());
        ScenePages.AddPage(world,
            new(CollectionPageNames.MainPage, CollectionsScene.BuildPage)
            {
                SceneName = CollectionPageNames.SceneName,
                KeepsTopBar = true,
                IsCreatedInAdvance = true,
            });
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION),
            static canvas => RoomRegistry.AddRedirectPage(canvas, CollectionPageNames.SceneName, CollectionPageNames.MainPage)));
        ScenePages.AddPage(world, new(CollectionPageNames.CatalogPage, CatalogMenuView.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 20,
            CatalogNotificationTrigger.AddAlbumButton, isFeatureUnlocked: CatalogNotificationTrigger.HasEarnedBox);
        PersistentSystems.RegisterSystem(world,
            static owner => GlobalCollectionUnlockedView.Build(Canvas.Create("new collections", PersistentSystems.RewardsSortOrder + 1, owner).Object));
        var plan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();

        // also loaded during a visit to another city, because the player can buy boxes with new items there
        plan.DataToPreload.Add(new(GameData.Get<RuntimeCollectionsScriptable>(),
            EndpointType.GetCollectionInfo, $"{BuildingType.COLLECTION}", PreloadType.NewItemInventoryUpdated, canLoadDuringVisit: true));
        plan.DataToPreload.Add(new(GameData.Get<RuntimeCatalogScriptable>(),
            EndpointType.GetCatalogInfo, $"{GameFeature.CATALOG}", PreloadType.NewItemInventoryUpdated, canLoadDuringVisit: true));
        plan.EndpointsNeededByFeatures.Add(new($"{BuildingType.COLLECTION}", EndpointType.GetCatalogInfo));
    }
}
