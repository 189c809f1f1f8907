namespace Vantor;

/// <summary>The pawnshop's manager. She holds the door open and waves buyers in; when her time is over, she lifts her hat and leaves.</summary>
public sealed class PawnshopManagerView : Component
{
    const float WalkSeconds = 1.3f, FarewellSeconds = 1.4f;

    const string WavingState = "act_deal", HatState = "happy";

    static readonly Vector3 place = new(-4.2f, 0, -4);

    PawnshopDoor door = null!;
    PawnshopClocks clocks = null!;
    ModelView body = null!;
    bool? isAtWork;

    public static PawnshopManagerView Build(SceneObject home, PawnshopDoor door, PawnshopClocks clocks) =>
        new SceneObject("manager", home).Add<PawnshopManagerView>(one =>
        {
            (one.door, one.clocks) = (door, clocks);
            one.body = new SceneObject("body", one.Object) { ActiveSelf = false }.Add<ModelView>(static view =>
            {
                view.ModelName = "pawnshop_manager";
                view.MovesConstantly = true;
            });
        });

    /// <summary>Shows or hides the manager. The first call does it at once; later she walks in or out.</summary>
    public void SetPresent(bool isNow)
    {
        var before = isAtWork;
        isAtWork = isNow;
        if (before == isNow)
            return;
        door.IsHeldOpen = isNow;
        if (before is not null)
            StartRoutine("way", isNow ? WalkIn() : WalkOut());
        else
            Place(isNow);
    }

    void Place(bool isHere)
    {
        body.Object.SetActive(isHere);
        (body.Object.LocalPosition, body.State) = (place, WavingState);
    }

    IEnumerator WalkIn()
    {
        door.Open();
        clocks.SpinHands();
        Place(true);
        body.State = "";
        yield return Walk(door.Outside, place, 40);
        body.State = HatState;
        yield return new WaitSeconds(FarewellSeconds);
        body.State = WavingState;
    }

    IEnumerator WalkOut()
    {
        body.State = HatState;
        yield return new WaitSeconds(FarewellSeconds);
        body.State = "";
        door.Open();
        yield return Walk(place, door.Outside, -140);
        Place(false);
    }

    Routine Walk(Vector3 from, Vector3 to, float turn)
    {
        (body.Object.LocalPosition, body.Object.LocalAngles) = (from, new(0, turn, 0));
        return StartRoutine("walk", Stride());

        IEnumerator Stride()
        {
            for (var (share, began) = (0f, World.Time.Now); share < 1;)
            {
                share = MathF.Min(1, (float)(World.Time.Now - began) / WalkSeconds);
                body.Object.LocalPosition = Vector3.Lerp(from, to, share) + new Vector3(0, 0.06f * MathF.Abs(MathF.Sin(share * 4 * MathF.PI)), 0);
                yield return null;
            }
        }
    }

    /// <summary>Turns the waving manager to and fro between the door and the counter.</summary>
    protected override void OnStep()
    {
        if (body.State == WavingState)
            body.Object.LocalAngles = new(0, 8 + 34 * MathF.Sin((float)World.Time.Now * 1.7f), 0);
    }
}
