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

    /// <summary>Adds the auctioneer and as many of the rivals as there are positions, one in each frame.</summary>
    public static async Task AddToScene(SceneObject scene, AuctionPlace place, IEnumerable<CharacterType> rivals)
    {
        var groupObject = new SceneObject("waiting bidders", scene)
        {
            LocalPosition = place.WaitingBiddersOffset + new Vector3(0, place.GroundHeight, 0),
        };
        var group = groupObject.Add<WaitingBidders>();
        var rivalModels = rivals.Select(static rival => $"character_{rival}".ToLowerInvariant());
        var models = rivalModels.Prepend(place.AuctioneerModel).Take(positions.Length);
        var characters = models.Select(static (model, index) => (Model: model, Expression: expressions[index])).ToArray();

        // builds the models on another thread, so that the game doesn't freeze
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(characters));
        foreach (var (index, character) in characters.Index())
        {
            if (group.IsDestroyed)
                return;

            group.AddCharacter(character.Model, character.Expression, positions[index]);
            await HelperCore.WaitAtLeastOneFrame();
        }
    }

    void AddCharacter(string model, string expression, (Vector3 Place, float Turn) position)
    {
        var character = new SceneObject(model, Object) { LocalPosition = position.Place, LocalEulerAngles = new(0, position.Turn, 0) };
        character.Add<ModelView>(view =>
        {
            view.ModelName = model;
            view.ModelStateName = expression;
        });
    }

    protected override void OnCreated() => listeners.Add<OnAuctionCameraMovedToUnit>(_ => Object.Destroy());

    protected override void OnDestroyed() => listeners.RemoveAll();
}
