namespace Tests.Content;

public sealed class VehicleTests
{
    [Fact]
    public void Each_vehicle_has_exactly_the_parts_that_its_frame_asks_for()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        foreach (var frame in settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems)
        {
            AssertModelHasPartsOfFrame(frame, vehicleId: frame.newItemId);
            AssertModelHasPartsOfFrame(frame, vehicleId: frame.goldItemId!);
        }
    }

    static void AssertModelHasPartsOfFrame(FrameItemData frame, string vehicleId)
    {
        var modelParts = ModelLibrary.Shared.GetModel(vehicleId).Parts;
        var itemIdsOfParts = modelParts.Select(part => VehicleFactory.GetPartItemId(frame, part.Name)).ToArray();
        foreach (var part in frame.parts)
        {
            var count = itemIdsOfParts.Count(itemId => itemId == part.itemConfigId);
            Assert.True(count == part.amount, $"{frame.id} takes {part.amount} of {part.itemConfigId}, but {vehicleId} has room for {count}");
        }
    }
}
