using static Vantor.EndpointType;
using static Vantor.RuntimeData.AssembleSlot;

namespace Tests.Server;

/// <summary>Tests building vehicles from a vehicle frame and its parts.</summary>
public sealed class AssemblyTests : OperationsTest
{
    AssembleSlot GetFirstSlot(RuntimeAssembleData hall) => hall.slots![0];

    [Fact]
    public void Vehicle_assembly_takes_only_the_required_parts_and_is_charged_once()
    {
        GiveLevelAndMoney();
        var hall = OpenBuilding("assemble_path");
        var frame = GiveItem("scooter_frame");
        var request = new { playerBuildingId = hall, slotNumber = 1, frame.playerItemId };
        foreach (var wrong in (string[])["biplane_frame", "car_wheel"])
            AssertRefused(PostAssembleAddFrame, new { request.playerBuildingId, request.slotNumber, GiveItem(wrong).playerItemId });
        var slot = GetFirstSlot(SendRequest<ResponseGetAssembleInfo>(PostAssembleAddFrame, request).playerAssemble);
        SendRequest<object>(PostAssembleAddFrame, request);
        AssertRefused(PostAssembleAddFrame, new { request.playerBuildingId, request.slotNumber, GiveItem("scooter_frame").playerItemId });
        AssertRefused(PostAssembleStart, request);

        // adds four wheels, of which the car needs only two; the surplus wheels must stay in the storage
        Player.Inventory.itemsData.RemoveAll(static item => item.itemConfigId is "car_wheel");
        for (var number = 0; number < 4; number++)
            SendRequest<object>(PostAssembleAddPart, new { request.playerBuildingId, request.slotNumber, GiveItem("car_wheel").playerItemId });
        Assert.Equal((2, 0), (slot.GetNecessaryPartAmount("car_wheel").total, slot.GetNecessaryPartAmount("car_wheel").missing));
        Assert.True(Player.Inventory.itemsData.Count(static item => item.itemConfigId == "car_wheel") >= 2);
        foreach (var (part, price) in ((string, int)[])[("round_headlight", 12), ("chrome_exhaust", 12)])
        {
            var (gems, missing) = (Player.Wallet.hc, slot.GetNecessaryPartAmount(part).missing);
            SendRequest<object>(PostAssemblePurchasePart, new { request.playerBuildingId, request.slotNumber, partItemConfigId = part, amount = 3 });
            Assert.Equal(price * missing, gems - Player.Wallet.hc);
        }

        var coins = Player.Wallet.sc;
        SendRequest<object>(PostAssembleStart, request);
        SendRequest<object>(PostAssembleStart, request);
        Assert.Equal(2200, coins - Player.Wallet.sc);
        AssertRefused(PostAssembleCollectItem, request);
        AssertRefused(PostAssembleSellFrame, request);
        Now += TimeSpan.FromHours(1);
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count;
        AssertRefused(PostAssembleCollectItem, request);
        Player.Inventory.itemsLimitCount += 10;
        var built = SendRequest<ResponsePostAssembleCollectItem>(PostAssembleCollectItem, request);
        Assert.Equal(("town_scooter", AssembleStatus.WAITING_FRAME), (built.collectedItem.itemConfigId, GetFirstSlot(built.playerAssemble).GetSlotStatus(Now)));
        AssertRefused(PostAssembleCollectItem, request);
    }

    [Fact]
    public void Assembly_with_a_purchased_golden_skin_delivers_a_golden_vehicle()
    {
        var request = new { playerBuildingId = OpenBuilding("assemble_aircraft_path"), slotNumber = 1 };
        SendRequest<object>(GetAssembleInfo, headers: request);
        var slot = Player.Get<AssemblyHallsRecord>().places[0].slots[0];
        (slot.frame, slot.assembleEndTime, slot.goldenPurchased) = (new() { itemConfigId = "biplane_frame" }, Now, true);
        Now += TimeSpan.FromSeconds(1);
        Assert.Equal("golden_biplane", SendRequest<ResponsePostAssembleCollectItem>(PostAssembleCollectItem, request).collectedItem.itemConfigId);
        Assert.False(slot.goldenPurchased);
    }

    [Fact]
    public void Selling_a_vehicle_frame_with_parts_pays_less_than_their_value()
    {
        GiveLevelAndMoney();
        var frame = GiveItem("roadster_frame");
        var request = new { playerBuildingId = OpenBuilding("assemble_path"), slotNumber = 1, frame.playerItemId };
        var slot = GetFirstSlot(SendRequest<ResponseGetAssembleInfo>(PostAssembleAddFrame, request).playerAssemble);
        SendRequest<object>(PostAssembleAddPart, new { request.playerBuildingId, request.slotNumber, GiveItem("car_engine").playerItemId });
        var worth = frame.price + slot.parts.Sum(part => part.amount * settings.Get<DatabaseItemsScriptable>().GetItemById(part.itemConfigId)!.Data.price);
        var coins = Player.Wallet.sc;
        SendRequest<object>(PostAssembleSellFrame, request);
        SendRequest<object>(PostAssembleSellFrame, request);
        Assert.Equal(MathF.Round(worth * 0.65f), Player.Wallet.sc - coins);
        Assert.DoesNotContain(Player.Inventory.itemsData, item => item.playerItemId == frame.playerItemId);

        // A vehicle frame sells for the full price of its parts, even if they are broken. A frame full of broken parts must still sell for less than these
        // parts cost.
        var items = settings.Get<DatabaseItemsScriptable>();
        foreach (var kind in items.items.Select(static item => item.Data).Where(static item => item.itemType == ItemType.FRAME))
        {
            var full = new AssembleSlot
            {
                frame = GiveItem(kind.id),
                parts = [.. kind.assemblyItemData!.parts.Select(static part => new FramePart { itemConfigId = part.itemConfigId, amount = part.amount })],
            };
            Assert.InRange(settings.Get<SettingsAssembleScriptable>().Data.CalculateSellingPrice(full, items), 1,
                full.frame.price + full.parts.Sum(part => part.amount * GiveItem(part.itemConfigId, ItemState.BROKEN).price));
        }
    }
}
