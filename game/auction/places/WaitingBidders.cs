namespace Vantor;

/// <summary>Shows the auctioneer and the rivals in front of the doors when the player arrives. They disappear when the camera reaches the first unit.</summary>
public sealed class WaitingBidders : Component
{
    /// <summary>Where these people stand, the auctioneer first, and how far each has turned towards the player, in degrees.</summary>
    static readonly (Vector3 Place, float Turn)[] positions =
        [(new(-1.2f, 0, 1.5f), -34), (new(-0.5f, 0, 3), -44), (new(1.1f, 0, 2.5f), -48), (new(0.9f, 0, 4.1f), -55), (new(2.6f, 0, 3.8f), -58)];

    static readonly string[] greetings = ["happy", "", "", "thoughtful", "happy"];

    readonly Listeners listeners = new();

    public static async Task Create(SceneObject scene, AuctionPlace place, IEnumerable<CharacterType> bidders)
    {
        var home = new SceneObject("waiting bidders", scene) { LocalPosition = place.BiddersOffset }.Add<WaitingBidders>();
        (string Model, string State)[] people = [.. bidders.Select(static bidder => $"character_{bidder}".ToLowerInvariant())
            .Prepend(place.AuctioneerModel)
            .Take(positions.Length)
            .Select(static (model, index) => (model, greetings[index]))];
        // prepares the models on another thread, and adds only one of them in each frame
        await BackgroundWork.Run(() => ModelLibrary.Content.BuildMeshes(people));
        foreach (var (index, (model, state)) in people.Index())
        {
            if (home.IsDestroyed)
                return;
            var (spot, turn) = positions[index];
            new SceneObject(model, home.Object) { LocalPosition = spot, LocalAngles = new(0, turn, 0) }.Add<ModelView>(view =>
            {
                view.ModelName = model;
                view.State = state;
            });
            await HelperCore.WaitAtLeastOneFrame();
        }
    }

    protected override void OnCreated() => listeners.Add<OnAuctionCameraMovedToUnit>(_ => Object.Destroy());

    protected override void OnDestroyed() => listeners.RemoveAll();
}
