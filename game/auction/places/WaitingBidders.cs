namespace Vantor;

/// <summary>
/// Shows the auctioneer and the rivals in front of the doors when the player arrives. Some of them raise their hands to greet the player. They disappear when the
/// camera reaches the first storage unit.
/// </summary>
public sealed class WaitingBidders : Component
{
    /// <summary>The positions of the auctioneer and the rivals, in this order, and the angles in degrees by which they turn towards the player.</summary>
    static readonly (Vector3 Place, float Turn)[] positions =
        [(new(-1.2f, 0, 1.5f), -34), (new(-0.5f, 0, 3), -44), (new(1.1f, 0, 2.5f), -48), (new(0.9f, 0, 4.1f), -55), (new(2.6f, 0, 3.8f), -58)];

    /// <summary>The point in the middle of these positions.</summary>
    public static readonly Vector3 Middle = new(0.7f, 0, 2.8f);

    /// <summary>The expressions of the same people. Those with an empty text greet the player.</summary>
    static readonly string[] expressions = ["happy", "", "", "thoughtful", "happy"];

    const string GreetingState = "happy";
    const float SecondsBeforeGreeting = 0.6f, SecondsBetweenGreetings = 0.35f;

    readonly Listeners listeners = new();
    readonly List<PersonPosture> greetingPeople = [];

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
        string[] greetingStates = [GreetingState, .. PersonPosture.StatesBetweenPostures];
        var greetings = characters.Where(static character => character.Expression == "")
            .SelectMany(character => greetingStates.Select(state => (character.Model, Expression: state)));
        (string Model, string Expression)[] shownStates = [.. characters, .. greetings];

        // builds the models on another thread, so that the game doesn't freeze
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(shownStates));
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
            if (expression == "")
                greetingPeople.Add(new(view));
        });
    }

    protected override void OnCreated() => listeners
        .Add<OnGameplayStarted>(_ => StartRoutine(GreetPlayer()))
        .Add<OnAuctionCameraMovedToUnit>(_ => Object.Destroy());

    IEnumerator GreetPlayer()
    {
        yield return new WaitSeconds(SecondsBeforeGreeting);
        foreach (var person in greetingPeople)
        {
            person.ChangeTo(GreetingState);
            yield return new WaitSeconds(SecondsBetweenGreetings);
        }
    }

    protected override void OnStep()
    {
        foreach (var person in greetingPeople)
            person.Update();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();
}
