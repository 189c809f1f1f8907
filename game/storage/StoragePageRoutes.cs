using Vantor.App;

namespace Vantor;

/// <summary>Opens two pages for screenshots: the popup for throwing materials away, and a storage that contains more items than it has places.</summary>
public sealed class StoragePageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new(DeleteMaterialView.PageName, OpenDeleteMaterialPopup),
        new("storage too full", OpenOverfullStorage),
    ];

    static Task OpenDeleteMaterialPopup()
    {
        var brickAmount = GameData.Wallet.GetAmountMaterial(CurrencyType.BRICK);
        GameData.Inventory.materialSelectedForDeletion = new() { currencyType = CurrencyType.BRICK, value = brickAmount };
        return PageRoute.OpenPageAndWaitUntilLoaded(DeleteMaterialView.PageName);
    }

    static Task OpenOverfullStorage()
    {
        GameData.Inventory.itemsLimitCount = GameData.Inventory.itemsData.Count - 6;
        return PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.DEPOSIT));
    }
}
