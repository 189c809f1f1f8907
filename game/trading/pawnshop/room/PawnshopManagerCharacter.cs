namespace Vantor;

/// <summary>The pawnshop's manager, who holds the door open and waves buyers in while she is hired.</summary>
public sealed class PawnshopManagerCharacter : Component
{
    const float WalkSeconds = 1.3f, GreetingSeconds = 1.4f;

    /// <summary>The states of the manager's model: waving, raising her hat as a greeting, and the normal one with the hat on her head.</summary>
    const string WavingState = "act_deal", RaisedHatState = "happy", NormalState = "";

    static readonly Vector3 workPosition = new(-4.2f, 0, -4);

    PawnshopDoor door = null!;
    PawnshopWallClocks clocks = null!;
    ModelView body = null!;

    /// <summary>null until the manager has been shown or hidden for the first time.</summary>
    bool? isAtWork;

    public static PawnshopManagerCharacter Build(SceneObject parent, PawnshopDoor door, PawnshopWallClocks clocksToSpinOnArrival) =>
        new SceneObject("manager", parent).Add<PawnshopManagerCharacter>(component =>
        {
            component.door = door;
            component.clocks = clocksToSpinOnArrival;
            component.body = new SceneObject("body", component.Object) { IsActiveSelf = false }.Add<ModelView>(static view =>
            {
                view.ModelName = "pawnshop_manager";
                view.MovesConstantly = true;
            });
        });

    /// <summary>Shows or hides the manager. The first call places her immediately. Later calls let her walk in or out.</summary>
    public void SetManagerPresent(bool isPresent)
    {
        // null before the first call
        var wasAtWork = isAtWork;
        isAtWork = isPresent;
        if (wasAtWork == isPresent)
            return;

        // the manager holds the door open until she has left
        door.IsHeldOpen |= isPresent;
        var isFirstCall = wasAtWork is null;
        if (isFirstCall)
            PlaceManager(isPresent);
        else
            StartRoutine("walk in or out", isPresent ? WalkIn() : WalkOut());
    }

    /// <summary>Shows the manager at her place beside the door, or hides her.</summary>
    void PlaceManager(bool isVisible)
    {
        body.Object.SetActive(isVisible);
        body.Object.LocalPosition = workPosition;
        body.ModelStateName = WavingState;
    }

    /// <summary>Lets the manager come in from the street, raise her hat, and begin to wave.</summary>
    IEnumerator WalkIn()
    {
        while (!door.IsWayOutFree)
            yield return null;

        door.OpenAndRing();
        clocks.SpinClockHands();
        PlaceManager(isVisible: true);
        body.ModelStateName = NormalState;
        yield return StartRoutine("walk", Walk(door.StreetPosition, workPosition));

        // greets the player
        body.Object.LocalEulerAngles = default;
        body.ModelStateName = RaisedHatState;
        yield return new WaitSeconds(GreetingSeconds);
        body.ModelStateName = WavingState;
    }

    /// <summary>Lets the manager raise her hat and leave.</summary>
    IEnumerator WalkOut()
    {
        body.ModelStateName = RaisedHatState;
        yield return new WaitSeconds(GreetingSeconds);

        while (!door.IsWayOutFree)
            yield return null;

        body.ModelStateName = NormalState;
        door.OpenAndRing();
        yield return StartRoutine("walk", Walk(workPosition, door.StreetPosition));
        PlaceManager(isVisible: false);
        door.IsHeldOpen = false;
    }

    /// <summary>Moves the manager on a curve that leads through the middle of the doorway.</summary>
    IEnumerator Walk(Vector3 from, Vector3 to)
    {
        var curvePoint = door.DoorstepPosition + new Vector3(-0.4f, 0, 0.55f);
        var way = new BezierCurve([from, curvePoint, curvePoint, to]);
        var metres = WalkingPeople.RoundToSteps(Vector3.Distance(from, curvePoint) + Vector3.Distance(curvePoint, to));
        door.IsManagerWalking = true;
        var startTime = World.Time.ScaledSeconds;
        var progress = 0f;
        while (progress < 1)
        {
            progress = MathF.Min(1, (float)(World.Time.ScaledSeconds - startTime) / WalkSeconds);

            var height = body.MoveLegs(progress * metres);
            body.Object.LocalPosition = way.GetSegment(progress) + new Vector3(0, height, 0);

            // looks in the direction of the walk
            var direction = way.GetSegment(progress + 0.01f) - way.GetSegment(progress - 0.01f);
            body.Object.LocalEulerAngles = new(0, MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI, 0);
            yield return null;
        }

        door.IsManagerWalking = false;
    }

    /// <summary>Turns the waving manager to and fro between the door and the counter.</summary>
    protected override void OnStep()
    {
        if (body.ModelStateName == WavingState)
            body.Object.LocalEulerAngles = new(0, 8 + 34 * MathF.Sin(World.Time.AnimationSeconds * 1.7f), 0);
    }
}
