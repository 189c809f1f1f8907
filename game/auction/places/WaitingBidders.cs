namespace Vantor;

/// <summary>
/// Shows the auctioneer and the rivals in front of the doors when the player arrives. They disappear when the camera reaches the first storage unit.
/// </summary>
public sealed class WaitingBidders : Component
{
    /// <summary>The positions of the auctioneer and the rivals, in this order, and the angles in degrees by which they turn towards the player.</summary>
    static readonly (Vector3 Place, float Turn)[] positions =
        [(new(-1.2f, 0, 1.5f), -34), (new(-0.5f, 0, 3), -44), (new(1.1f, 0, 2.5f), -48), (new(0.9f, 0, 4.1f), -55), (new(2.6f, 0, 3.8f), -58)];

    static readonly string[] expressions = ["happy", "", "", "thoughtful", "happy"];

    readonly Listeners listeners = new();

    public static async Task AddToScene(SceneObject scene, AuctionPlace place, IEnumerable<CharacterType> bidders)
    {
        var group = new SceneObject("waiting bidders", scene) { LocalPosition = place.WaitingBiddersOffset }.Add<WaitingBidders>();
        (string Model, string State)[] models = [.. bidders.Select(static bidder => $"character_{bidder}".ToLowerInvariant())
            .Prepend(place.AuctioneerModel)
            .Take(positions.Length)
            .Select(static (model, index) => (model, expressions[index]))];

        // builds the models on another thread, so that the game doesn't freeze; then one of them is added in each frame
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(models));
        foreach (var (index, (model, expression)) in models.Index())
        {
            if (group.IsDestroyed)
                return;

            var (position, angle) = positions[index];
            new SceneObject(model, group.Object) { LocalPosition = position, LocalEulerAngles = new(0, angle, 0) }.Add<ModelView>(view =>
            {
                view.ModelName = model;
                view.ModelStateName = expression;
            });
            await HelperCore.WaitAtLeastOneFrame();
        }
    }

    protected override void OnCreated() => listeners.Add<OnAuctionCameraMovedToUnit>(_ => Object.Destroy());

    protected override void OnDestroyed() => listeners.RemoveAll();
}
