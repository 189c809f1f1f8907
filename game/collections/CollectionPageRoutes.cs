using Vantor.App;

namespace Vantor;

/// <summary>The routes by which the game's --page switch opens the pages of the collections building.</summary>
public sealed class CollectionPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("completed set", OpenCompletedCollection),
        new("chest of a set", OpenRewardBox),
        new("room of a set", static () => OpenRoom("analog_age", "table_radio")),
        new("pedestal of a set", OpenSelectedItem),
        new("new collection", PresentNewCollection),
    ];

    /// <summary>Opens the 3D room of a collection.</summary>
    /// <param name="itemId">An item of this collection.</param>
    static async Task OpenRoom(string collectionId, string itemId)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION));
        var menu = World.Current.Scenes.Find<CollectionsBuildingMenu>()!;

        // opens the tab of this item's collection, because the page may have opened on another tab
        menu.JumpTo(GameData.Items.GetItemById(itemId)!);
        menu.GetCollectionView(collectionId)!.GetCollectionButton().Click();

        // gives the room time to load and to appear
        await Wait.Seconds(2);
    }

    static async Task OpenSelectedItem()
    {
        await OpenRoom("garage_band", "squeezebox");
        World.Current.Scenes.Find<Collection3DController>()!.SelectItemByIndex(5, openSelectedPage: true);
        await Wait.Seconds(2);
    }

    /// <summary>Opens the reward view of the first collection that is complete, with a closed reward box.</summary>
    static async Task<CollectionRewardsView> OpenCompletedCollection()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION));
        var menu = World.Current.Scenes.Find<CollectionsBuildingMenu>()!;

        var collection = PageRoute.GetOrThrowIfNull(Array.Find(GameData.CollectionSettings.collections, CanReceiveReward));
        menu.collectionSelectedMenu.OpenCompletedCollectionView(collection, FindProgress(collection)!);

        // gives the view time to appear
        await Wait.Seconds(1);
        return menu.collectionSelectedMenu.rewardsView;

        static bool CanReceiveReward(CollectionData collection) => FindProgress(collection)?.CanReceiveReward() == true;

        static CollectionSaveData? FindProgress(CollectionData collection) =>
            GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId);
    }

    static async Task OpenRewardBox()
    {
        var rewardsView = await OpenCompletedCollection();
        rewardsView.CallLater(1.5f, rewardsView.CollectRewards);
    }

    static Task PresentNewCollection()
    {
        var view = World.Current.Scenes.Find<UI.GlobalCollectionUnlockedView>()!;
        view.Open();
        view.FillCollection("garage_band");
        view.UpdateButtons();
        return Task.CompletedTask;
    }
}
