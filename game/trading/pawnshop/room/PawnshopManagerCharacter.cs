namespace Vantor;

/// <summary>The pawnshop's manager, who holds the door open and waves buyers in while she is hired.</summary>
public sealed class PawnshopManagerCharacter : Component
{
    const float WalkSeconds = 1.3f, GreetingSeconds = 1.4f;

    const string WavingState = "act_deal", HatState = "happy";

    static readonly Vector3 workPosition = new(-4.2f, 0, -4);

    PawnshopDoor door = null!;
    PawnshopWallClocks clocks = null!;
    ModelView body = null!;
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
        var wasPresent = isAtWork;
        isAtWork = isPresent;
        if (wasPresent == isPresent)
            return;

        door.IsHeldOpen = isPresent;
        if (wasPresent is not null)
            StartRoutine("way", isPresent ? WalkIn() : WalkOut());
        else
            PlaceManager(isPresent);
    }

    void PlaceManager(bool isVisible)
    {
        body.Object.SetActive(isVisible);
        body.Object.LocalPosition = workPosition;
        body.ModelStateName = WavingState;
    }

    IEnumerator WalkIn()
    {
        door.OpenAndRing();
        clocks.SpinClockHands();
        PlaceManager(true);
        body.ModelStateName = "";
        yield return StartWalk(door.StreetPosition, workPosition, 40);
        body.ModelStateName = HatState;
        yield return new WaitSeconds(GreetingSeconds);
        body.ModelStateName = WavingState;
    }

    IEnumerator WalkOut()
    {
        body.ModelStateName = HatState;
        yield return new WaitSeconds(GreetingSeconds);
        body.ModelStateName = "";
        door.OpenAndRing();
        yield return StartWalk(workPosition, door.StreetPosition, -140);
        PlaceManager(false);
    }

    Routine StartWalk(Vector3 from, Vector3 to, float angle)
    {
        body.Object.LocalPosition = from;
        body.Object.LocalEulerAngles = new(0, angle, 0);
        return StartRoutine("walk", Stride());

        IEnumerator Stride()
        {
            for (var (progress, startTime) = (0f, World.Time.ScaledSeconds); progress < 1;)
            {
                progress = MathF.Min(1, (float)(World.Time.ScaledSeconds - startTime) / WalkSeconds);
                body.Object.LocalPosition = Vector3.Lerp(from, to, progress) + new Vector3(0, 0.06f * MathF.Abs(MathF.Sin(progress * 4 * MathF.PI)), 0);
                yield return null;
            }
        }
    }

    /// <summary>Turns the waving manager to and fro between the door and the counter.</summary>
    protected override void OnStep()
    {
        if (body.ModelStateName == WavingState)
            body.Object.LocalEulerAngles = new(0, 8 + 34 * MathF.Sin(World.Time.AnimationSeconds * 1.7f), 0);
    }
}
