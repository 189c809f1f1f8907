using Vantor.App;

namespace Vantor;

/// <summary>Opens two pages for screenshots: the popup for throwing materials away, and a storage that contains more items than it has places.</summary>
public sealed class StoragePageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new(DeleteMaterialView.PageName, static () =>
        {
            var player = GameData.Player;
            player.playerInventory.materialSelectedForDeletion =
                new() { currencyType = CurrencyType.BRICK, value = player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) };
            return PageRoute.OpenPageAndWaitUntilLoaded(DeleteMaterialView.PageName);
        }),
        new("storage too full", static () =>
        {
            var inventory = GameData.Inventory;
            inventory.itemsLimitCount = inventory.itemsData.Count - 6;
            return PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.DEPOSIT));
        }),
    ];
}
