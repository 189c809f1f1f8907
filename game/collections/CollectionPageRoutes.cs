using Vantor.App;

namespace Vantor;

/// <summary>The routes by which the game's --page switch opens the pages of the collections building.</summary>
public sealed class CollectionPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("completed set", static () => OpenReward(static _ => { })),
        new("chest of a set", static () => OpenReward(static view => view.CallLater(1.5f, view.CollectRewards))),
        new("room of a set", static () => OpenRoom("analog_age", "table_radio")),
        new("pedestal of a set", static async () =>
        {
            await OpenRoom("garage_band", "squeezebox");
            World.Current.Scenes.Find<Collection3DController>()!.SelectItemByIndex(5, true);
            await Wait.Seconds(2);
        }),
        new("new collection", static () =>
        {
            var view = World.Current.Scenes.Find<UI.GlobalCollectionUnlockedView>()!;
            view.Open();
            view.FillCollection("garage_band");
            view.UpdateButtons();
            return Task.CompletedTask;
        }),
    ];

    static async Task OpenRoom(string collectionId, string itemId)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION));
        var menu = World.Current.Scenes.Find<CollectionsBuildingMenu>()!;

        // opens the tab of this item's collection, because the page may have opened on another tab
        menu.JumpTo(GameData.Items.GetItemById(itemId)!);
        menu.GetCollectionView(collectionId)!.GetCollectionButton().Click();
        await Wait.Seconds(2);
    }

    static async Task OpenReward(Action<CollectionRewardsView> onOpened)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION));
        var menu = World.Current.Scenes.Find<CollectionsBuildingMenu>()!;
        var record = GameData.Collections;
        var collection = PageRoute.GetOrThrowIfNull(Array.Find(GameData.CollectionSettings.collections,
            one => record.GetCollectionSaveByCollectionId(one.collectionId)?.CanReceiveReward() == true));
        menu.collectionSelectedMenu.OpenCompletedCollectionView(collection, record.GetCollectionSaveByCollectionId(collection.collectionId)!);
        await Wait.Seconds(1);
        onOpened(menu.collectionSelectedMenu.rewardsView);
    }
}
