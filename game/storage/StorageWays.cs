using Vantor.App;

namespace Vantor;

/// <summary>Routes to the storage's popup and its states, for screenshots.</summary>
public sealed class StorageWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new(DeleteMaterialView.PageName, static () =>
        {
            var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
            player.playerInventory.materialSelectedForDeletion = new() { currencyType = CurrencyType.BRICK, value = player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) };
            return PageWay.Open(DeleteMaterialView.PageName);
        }),
        new("storage too full", static () =>
        {
            var inventory = Containers.Get<RuntimePlayerInventoryScriptable>().Data;
            inventory.itemsLimitCount = inventory.itemsData.Count - 6;
            return PageWay.Open(Interiors.NameOf(BuildingType.DEPOSIT));
        }),
    ];
}
