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

        var savedCollections = GameData.Collections;
        var completedCollection = PageRoute.GetOrThrowIfNull(Array.Find(GameData.CollectionSettings.collections, CanReceiveReward));
        var savedCollection = savedCollections.GetCollectionSaveByCollectionId(completedCollection.collectionId)!;
        menu.collectionSelectedMenu.OpenCompletedCollectionView(completedCollection, savedCollection);

        await Wait.Seconds(1);
        return menu.collectionSelectedMenu.rewardsView;

        bool CanReceiveReward(CollectionData collection) =>
            savedCollections.GetCollectionSaveByCollectionId(collection.collectionId)?.CanReceiveReward() == true;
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
