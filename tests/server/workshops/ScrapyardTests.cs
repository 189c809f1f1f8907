using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class ScrapyardTests : OperationsTest
{
    const string FrameId = "roadster_frame";

    int MaterialCount => Player.Wallet.GetAllMaterialsAmount();

    [Fact]
    public void Scrapyard_keeps_dismantled_materials_until_the_storage_has_room()
    {
        GiveLevelAndMoney();
        var item = GiveItem("wing_armchair", ItemState.BROKEN);
        var request = new { playerBuildingId = OpenBuilding("dismantle_path"), tab = "ITEM", item.playerItemId, slotNumber = 1 };
        var slot = SendRequest<GetDismantleInfoResponse>(PostDismantleAdd, request).playerDismantle.itemDismantle!.slots[0];
        var adReduction = slot.adHurryReductionTime;
        // this reference isn't saved, so it is missing after the server has started again
        item.itemConfig = null;
        Assert.Equal(adReduction, SendRequest<GetDismantleInfoResponse>(PostDismantleAdd, request).playerDismantle.itemDismantle!.slots[0].adHurryReductionTime);
        var promised = settings.Get<SettingsDismantleScriptable>().Data.itemTab.GetMaterialsByItemData(ItemFactory.InitializeNewItem(item, settings, Now));
        var rewards = slot.rewards!.Select(static material => material.materialType).ToArray();
        Assert.Equal(promised, slot.rewards!.Sum(static material => material.amount));
        Assert.DoesNotContain(Player.Inventory.itemsData, ownItem => ownItem.playerItemId == item.playerItemId);
        AssertRefused(GetDismantleCollectItem, Collect(rewards[0]));

        Now = slot.endTime!.Value;
        Player.Wallet.materialsWallet.materialsLimitCount = MaterialCount + 1;
        var before = MaterialCount;
        foreach (var reward in rewards)
            SendRequest<object>(GetDismantleCollectItem, Collect(reward));
        Assert.Equal(before + 1, MaterialCount);
        Player.Wallet.materialsWallet.materialsLimitCount += 100;
        foreach (var reward in rewards)
            SendRequest<object>(GetDismantleCollectItem, Collect(reward));
        var response = SendRequest<PostDismantleItemCollectResponse>(GetDismantleCollectItem, Collect(rewards[0]));
        Assert.Equal((before + promised, true, 0), (MaterialCount, response.playerDismantle.itemDismantle!.IsEmpty, response.amountGained));

        object Collect(CurrencyType material) => new { request.playerBuildingId, materialType = $"{material}", slotNumber = 1 };
    }

    [Fact]
    public void Dismantled_vehicle_frame_releases_its_parts_one_after_another()
    {
        GiveLevelAndMoney();
        var (frame, second, other) = (GiveItem(FrameId, ItemState.NORMAL), GiveItem(FrameId, ItemState.NORMAL), GiveItem("wing_armchair", ItemState.NORMAL));
        var playerBuildingId = OpenBuilding("dismantle_path");
        AssertRefused(PostDismantleAdd, new { playerBuildingId, tab = "FRAME", other.playerItemId, slotNumber = 1 });
        AssertRefused(PostDismantleAdd, new { playerBuildingId, tab = "ITEM", second.playerItemId, slotNumber = 1 });
        var slot = SendRequest<GetDismantleInfoResponse>(PostDismantleAdd,
            new { playerBuildingId, tab = "FRAME", frame.playerItemId, slotNumber = 1 }).playerDismantle.frameDismantle!.slots![0];
        var plan = settings.Get<DatabaseItemsScriptable>().GetItemById(FrameId)!.Data.assemblyItemData!;
        Assert.InRange(slot.partsSalvaged.Length, plan.minParts, plan.maxParts);
        Assert.Equal(slot.endTime, slot.partsSalvaged[^1].salvageAt);

        var (owned, parts) = (Player.Inventory.itemsData.Count, slot.partsSalvaged);
        Now = parts[0].salvageAt;
        Assert.Single(Take(parts[0].part).itemsCollected);
        var hurry = new { playerBuildingId, slotNumber = 1, boughtAD = false, adControlId = "" };
        SendRequest<object>(PostDismantleFrameHurryUp, hurry);
        var gems = Player.Wallet.hc;
        SendRequest<object>(PostDismantleFrameHurryUp, hurry);
        Assert.Equal(gems, Player.Wallet.hc);
        foreach (var part in parts)
            Take(part.part);
        Assert.Equal((owned + parts.Length, true), (Player.Inventory.itemsData.Count, Take(parts[0].part).playerDismantle.frameDismantle!.IsEmpty));

        PostDismantleFrameCollectResponse Take(string itemConfigId) =>
            SendRequest<PostDismantleFrameCollectResponse>(GetDismantleCollectFrame, new { playerBuildingId, slotNumber = "1", itemConfigId });
    }

    [Fact]
    public void Dismantled_parts_are_collected_only_while_the_storage_has_room()
    {
        GiveLevelAndMoney();
        var (frame, playerBuildingId) = (GiveItem(FrameId), OpenBuilding("dismantle_path"));
        var slot = SendRequest<GetDismantleInfoResponse>(PostDismantleAdd,
            new { playerBuildingId, tab = "FRAME", frame.playerItemId, slotNumber = 1 }).playerDismantle.frameDismantle!.slots![0];
        Now = slot.endTime;
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count + 1;
        foreach (var part in slot.partsSalvaged)
            SendRequest<object>(GetDismantleCollectFrame, new { playerBuildingId, slotNumber = "1", itemConfigId = part.part });
        Assert.Equal(Player.Inventory.itemsLimitCount, Player.Inventory.itemsData.Count);
    }
}
