using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class ScrapyardTests : OperationsTest
{
    const string FrameId = "roadster_frame";

    readonly string scrapyardId;

    public ScrapyardTests()
    {
        scrapyardId = OpenBuilding("dismantle_path");
        GiveLevelAndMoney();
    }

    int MaterialCount => Player.Wallet.GetAllMaterialsAmount();

    /// <summary>Creates a request that puts an item into the first press (for items), or hangs a vehicle frame on the crane (for frames).</summary>
    object CreateDismantleRequest(DismantleTab tab, RuntimeItemData item) =>
        new { playerBuildingId = scrapyardId, tab = $"{tab}", item.playerItemId, slotNumber = 1 };

    PlayerDismantle Dismantle(DismantleTab tab, RuntimeItemData item) =>
        SendRequest<GetDismantleInfoResponse>(PostDismantleAdd, CreateDismantleRequest(tab, item)).playerDismantle;

    object CreateMaterialRequest(CurrencyType material) => new { playerBuildingId = scrapyardId, materialType = $"{material}", slotNumber = 1 };

    PostDismantleItemCollectResponse CollectMaterial(CurrencyType material) =>
        SendRequest<PostDismantleItemCollectResponse>(GetDismantleCollectItem, CreateMaterialRequest(material));

    /// <summary>Collects the parts of one kind that the crane has already taken off the vehicle frame.</summary>
    PostDismantleFrameCollectResponse CollectPart(string itemConfigId) =>
        SendRequest<PostDismantleFrameCollectResponse>(GetDismantleCollectFrame, new { playerBuildingId = scrapyardId, slotNumber = "1", itemConfigId });

    [Fact]
    public void Scrapyard_keeps_dismantled_materials_until_the_storage_has_room()
    {
        // the press turns a broken chair into materials
        var chair = GiveItem("wing_armchair", ItemState.BROKEN);
        var expectedAmount = settings.Get<SettingsDismantleScriptable>().Data.itemTab.GetMaterialsByItemData(chair);
        var slot = Dismantle(DismantleTab.ITEM, chair).itemDismantle!.slots[0];
        Assert.Equal(expectedAmount, slot.rewards!.Sum(static reward => reward.amount));
        Assert.DoesNotContain(Player.Inventory.itemsData, item => item.playerItemId == chair.playerItemId);

        // the player can't collect them before the press has finished
        var materials = slot.rewards!.Select(static reward => reward.materialType).ToArray();
        AssertRefused(GetDismantleCollectItem, CreateMaterialRequest(materials[0]));

        // there is room for one piece only, so the others stay in the scrapyard
        Now = slot.endTime!.Value;
        var materialCountBefore = MaterialCount;
        Player.Wallet.materialsWallet.materialsLimitCount = materialCountBefore + 1;
        CollectAllMaterials();
        Assert.Equal(materialCountBefore + 1, MaterialCount);

        // with more room, the player gets the others
        Player.Wallet.materialsWallet.materialsLimitCount += 100;
        CollectAllMaterials();
        Assert.Equal(materialCountBefore + expectedAmount, MaterialCount);

        // nothing is left to collect
        var response = CollectMaterial(materials[0]);
        Assert.Equal(0, response.amountGained);
        Assert.True(response.playerDismantle.itemDismantle!.IsEmpty);
        Assert.Equal(materialCountBefore + expectedAmount, MaterialCount);

        void CollectAllMaterials()
        {
            foreach (var material in materials)
                CollectMaterial(material);
        }
    }

    [Fact]
    public void Scrapyard_still_knows_the_time_saved_by_an_ad_after_the_server_restarts()
    {
        var chair = GiveItem("wing_armchair");
        var savedMinutes = DismantleChair().adHurryReductionTime;

        // the server doesn't store the reference to the item's settings, so it is missing after a restart
        chair.itemConfig = null;

        // the repeated request only returns the current state of the press
        var savedMinutesAfterRestart = DismantleChair().adHurryReductionTime;
        Assert.Equal(savedMinutes, savedMinutesAfterRestart);

        DismantleItemSlot DismantleChair() => Dismantle(DismantleTab.ITEM, chair).itemDismantle!.slots[0];
    }

    [Fact]
    public void Dismantled_vehicle_frame_releases_its_parts_one_after_another()
    {
        // the crane takes only vehicle frames, and the press only other items
        var frame = GiveItem(FrameId);
        AssertRefused(PostDismantleAdd, CreateDismantleRequest(DismantleTab.FRAME, GiveItem("wing_armchair")));
        AssertRefused(PostDismantleAdd, CreateDismantleRequest(DismantleTab.ITEM, GiveItem(FrameId)));

        // the crane takes several parts off the frame, and is ready with the last one
        var slot = Dismantle(DismantleTab.FRAME, frame).frameDismantle!.slots![0];
        var parts = slot.partsSalvaged;
        var assemblyData = settings.Get<DatabaseItemsScriptable>().GetItemById(FrameId)!.Data.assemblyItemData!;
        Assert.InRange(parts.Length, assemblyData.minParts, assemblyData.maxParts);
        Assert.Equal(slot.endTime, parts[^1].salvageAt);

        // the player can collect the first part before the others are ready
        var itemCountBefore = Player.Inventory.itemsData.Count;
        var firstPart = parts[0];
        Now = firstPart.salvageAt;
        Assert.Single(CollectPart(firstPart.part).itemsCollected);

        // the player pays gems to get the others at once; the repeated request must not cost any
        PayToEndWait();
        var remainingGems = Player.Wallet.Gems;
        PayToEndWait();
        Assert.Equal(remainingGems, Player.Wallet.Gems);

        // after the player has collected all parts, the crane is empty
        foreach (var part in parts)
            CollectPart(part.part);
        Assert.Equal(itemCountBefore + parts.Length, Player.Inventory.itemsData.Count);
        Assert.True(CollectPart(firstPart.part).playerDismantle.frameDismantle!.IsEmpty);

        void PayToEndWait() =>
            SendRequest<object>(PostDismantleFrameHurryUp, new { playerBuildingId = scrapyardId, slotNumber = 1, boughtAD = false, adControlId = "" });
    }

    [Fact]
    public void Dismantled_parts_are_collected_only_while_the_storage_has_room()
    {
        // the crane has taken all parts off a vehicle frame
        var slot = Dismantle(DismantleTab.FRAME, GiveItem(FrameId)).frameDismantle!.slots![0];
        Now = slot.endTime;

        // the player tries to collect all of them, but the storage has room for only one
        var fullStorageCount = Player.Inventory.itemsData.Count + 1;
        Player.Inventory.itemsLimitCount = fullStorageCount;
        foreach (var part in slot.partsSalvaged)
            CollectPart(part.part);
        Assert.Equal(fullStorageCount, Player.Inventory.itemsData.Count);
    }
}
