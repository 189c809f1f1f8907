namespace Vantor;

/// <summary>Registers a preview scene for each auction place, which shows it without an auction: <c>./play --page view_auction_barn</c>.</summary>
public sealed class AuctionPlaceTestScenesFeature : IFeature
{
    public void AddTo(World world)
    {
        foreach (var place in AuctionPlaces.All)
            world.Scenes.Register($"view_{place.Id}", _ =>
            {
                var spaces = AuctionPlaces.BuildPlaceAndGetStorageUnits(place);
                new SceneObject("preview").Add<StorageUnitsPreview>(preview => preview.storageUnitViews = spaces);
            });
    }
}
