using static Vantor.EndpointType;
using static Vantor.RuntimeData.AssembleSlot;

namespace Tests.Server;

/// <summary>Tests building vehicles from a vehicle frame and its parts.</summary>
public sealed class AssemblyTests : OperationsTest
{
    static DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    /// <summary>The assembly hall that the player uses. Each test chooses one.</summary>
    string hallId = "";

    /// <summary>Sends a request about the first slot of the assembly hall.</summary>
    /// <param name="item">The vehicle frame or part that the player adds; null for other operations.</param>
    ResponseGetAssembleInfo SendSlotRequest(EndpointType operation, RuntimeItemData? item = null) =>
        SendRequest<ResponseGetAssembleInfo>(operation, new { playerBuildingId = hallId, slotNumber = 1, playerItemId = item?.playerItemId ?? "" });

    void AssertSlotRequestRefused(EndpointType operation, RuntimeItemData? item = null) =>
        Assert.Throws<ApiException>(() => SendSlotRequest(operation, item));

    ResponsePostAssembleCollectItem CollectVehicle() =>
        SendRequest<ResponsePostAssembleCollectItem>(PostAssembleCollectItem, new { playerBuildingId = hallId, slotNumber = 1 });

    /// <summary>Asks for three parts of one kind. The player must get and pay only those that the vehicle frame still needs.</summary>
    void BuyMissingParts(AssembleSlot slot, string partId)
    {
        const int partPrice = 12;

        var missingCount = slot.GetNecessaryPartAmount(partId).missing;
        var gemsBefore = Player.Wallet.Gems;
        SendRequest<object>(PostAssemblePurchasePart, new { playerBuildingId = hallId, slotNumber = 1, partItemConfigId = partId, amount = 3 });
        Assert.Equal(gemsBefore - partPrice * missingCount, Player.Wallet.Gems);
    }

    [Fact]
    public void Vehicle_assembly_takes_only_the_required_parts_and_is_charged_once()
    {
        const int assemblyPrice = 2200;

        GiveLevelAndMoney();
        hallId = OpenBuilding("assemble_path");
        var frame = GiveItem("scooter_frame");

        // this hall builds neither aircraft nor parts
        AssertSlotRequestRefused(PostAssembleAddFrame, GiveItem("biplane_frame"));
        AssertSlotRequestRefused(PostAssembleAddFrame, GiveItem("car_wheel"));

        // the frame can be added twice, as by a repeated request, but not another one
        var slot = SendSlotRequest(PostAssembleAddFrame, frame).playerAssemble.slots![0];
        SendSlotRequest(PostAssembleAddFrame, frame);
        AssertSlotRequestRefused(PostAssembleAddFrame, GiveItem("scooter_frame"));
        AssertSlotRequestRefused(PostAssembleStart); // the parts are still missing

        // adds four wheels, of which the scooter needs only two; the surplus wheels must stay in the storage
        Player.Inventory.itemsData.RemoveAll(static item => item.itemConfigId == "car_wheel");
        for (var number = 0; number < 4; number++)
            SendSlotRequest(PostAssembleAddPart, GiveItem("car_wheel"));
        Assert.Equal(2, slot.GetNecessaryPartAmount("car_wheel").total);
        Assert.Equal(0, slot.GetNecessaryPartAmount("car_wheel").missing);
        Assert.True(Player.Inventory.itemsData.Count(static item => item.itemConfigId == "car_wheel") >= 2);

        // with all parts there, the assembly starts; the repeated request must not cost anything
        BuyMissingParts(slot, "round_headlight");
        BuyMissingParts(slot, "chrome_exhaust");
        var coinsBefore = Player.Wallet.Coins;
        SendSlotRequest(PostAssembleStart);
        SendSlotRequest(PostAssembleStart);
        Assert.Equal(coinsBefore - assemblyPrice, Player.Wallet.Coins);

        // during the assembly, the player can neither take the vehicle nor sell its frame
        Assert.Throws<ApiException>(CollectVehicle);
        AssertSlotRequestRefused(PostAssembleSellFrame);

        // the finished vehicle can't be collected as long as the storage is full
        Now = Now.AddHours(1);
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count;
        Assert.Throws<ApiException>(CollectVehicle);

        // with more room, the player gets the vehicle once
        Player.Inventory.itemsLimitCount += 10;
        var response = CollectVehicle();
        Assert.Equal("town_scooter", response.collectedItem.itemConfigId);
        Assert.Equal(AssembleStatus.WAITING_FRAME, response.playerAssemble.slots![0].GetSlotStatus(Now));
        Assert.Throws<ApiException>(CollectVehicle);
    }

    [Fact]
    public void Assembly_with_a_purchased_golden_skin_delivers_a_golden_vehicle()
    {
        // the server creates the slots of the hall when the player enters it
        hallId = OpenBuilding("assemble_aircraft_path");
        SendRequest<object>(GetAssembleInfo, headers: new { playerBuildingId = hallId });

        // the first slot contains a finished biplane, for which the player has bought the golden skin
        var slot = Player.Get<VehicleHallsRecord>().places[0].slots[0];
        slot.frame = new() { itemConfigId = "biplane_frame" };
        slot.assembleEndTime = Now;
        slot.goldenPurchased = true;

        // the player collects it, which uses up the skin
        Now = Now.AddSeconds(1);
        Assert.Equal("golden_biplane", CollectVehicle().collectedItem.itemConfigId);
        Assert.False(slot.goldenPurchased);
    }

    [Fact]
    public void Selling_a_vehicle_frame_with_parts_pays_less_than_their_value()
    {
        const float paidFraction = 0.65f;

        // the player puts a frame into a slot, and adds an engine
        GiveLevelAndMoney();
        hallId = OpenBuilding("assemble_path");
        var frame = GiveItem("roadster_frame");
        SendSlotRequest(PostAssembleAddFrame, frame);
        var slot = SendSlotRequest(PostAssembleAddPart, GiveItem("car_engine")).playerAssemble.slots![0];

        // the frame may have contained other parts from the start
        var priceOfParts = slot.parts.Sum(static part => part.amount * Items.GetItemById(part.itemConfigId)!.Data.price);
        var totalPrice = frame.price + priceOfParts;

        // the player sells everything, and the repeated request must not pay again
        var coinsBefore = Player.Wallet.Coins;
        SendSlotRequest(PostAssembleSellFrame);
        SendSlotRequest(PostAssembleSellFrame);
        Assert.Equal(MathF.Round(totalPrice * paidFraction), Player.Wallet.Coins - coinsBefore);
        Assert.DoesNotContain(Player.Inventory.itemsData, item => item.playerItemId == frame.playerItemId);
    }

    /// <summary>A frame sells for the full price of its parts, even if they were broken when the player added them. This must not be profitable.</summary>
    [Fact]
    public void Vehicle_frame_full_of_broken_parts_sells_for_less_than_these_parts_cost()
    {
        var frames = Items.items.Select(static item => item.Data).Where(static item => item.itemType == ItemType.FRAME);
        foreach (var frame in frames)
        {
            // a slot with the frame and all of its parts
            var requiredParts = frame.assemblyItemData!.parts;
            var fullSlot = new AssembleSlot
            {
                frame = GiveItem(frame.id),
                parts = [.. requiredParts.Select(static part => new FramePart { itemConfigId = part.itemConfigId, amount = part.amount })],
            };

            // what the player has paid for the frame and the broken parts
            var priceOfBrokenParts = requiredParts.Sum(part => part.amount * GiveItem(part.itemConfigId, ItemState.BROKEN).price);
            var paidPrice = fullSlot.frame.price + priceOfBrokenParts;

            var sellingPrice = settings.Get<SettingsAssembleScriptable>().Data.CalculateSellingPrice(fullSlot, Items);
            Assert.InRange(sellingPrice, 1, paidPrice);
        }
    }
}
