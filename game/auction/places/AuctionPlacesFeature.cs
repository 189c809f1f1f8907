namespace Vantor;

/// <summary>Each place as a scene, to look at: <c>./play --page view_auction_barn</c>.</summary>
public sealed class AuctionPlacesFeature : IFeature
{
    public void AddTo(World world)
    {
        foreach (var place in AuctionPlaces.All)
            world.Scenes.Register($"view_{place.Id}", _ =>
            {
                var spaces = AuctionPlaces.Build(place);
                new SceneObject("preview").Add<AuctionPlacePreview>(preview => preview.spaces = spaces);
            });
    }
}
