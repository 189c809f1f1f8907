namespace Vantor;

/// <summary>The pawnshop's manager. She holds the door open and waves buyers in; when her time is over, she lifts her hat and leaves.</summary>
public sealed class Greeter : Component
{
    const float WalkSeconds = 1.3f, FarewellSeconds = 1.4f;

    const string Waves = "act_deal", LiftsHat = "happy";

    static readonly Vector3 place = new(-4.2f, 0, -4);

    ShopDoor door = null!;
    ShopClocks clocks = null!;
    ModelView body = null!;
    bool? isAtWork;

    public static Greeter Build(SceneObject home, ShopDoor door, ShopClocks clocks) => new SceneObject("manager", home).Add<Greeter>(one =>
    {
        (one.door, one.clocks) = (door, clocks);
        one.body = new SceneObject("body", one.Object) { ActiveSelf = false }.Add<ModelView>(static view =>
        {
            view.ModelName = "pawnshop_manager";
            view.IsRestless = true;
        });
    });

    /// <summary>Shows or hides the manager. The first call does it at once; later she walks in or out.</summary>
    public void SetAtWork(bool isNow)
    {
        var before = isAtWork;
        isAtWork = isNow;
        if (before == isNow)
            return;
        door.IsHeld = isNow;
        if (before is not null)
            StartRoutine("way", isNow ? Come() : Go());
        else
            Stand(isNow);
    }

    void Stand(bool isHere)
    {
        body.Object.SetActive(isHere);
        (body.Object.LocalPosition, body.State) = (place, Waves);
    }

    IEnumerator Come()
    {
        door.Open();
        clocks.LeapAhead();
        Stand(true);
        body.State = "";
        yield return Walk(door.Outside, place, 40);
        body.State = LiftsHat;
        yield return new WaitSeconds(FarewellSeconds);
        body.State = Waves;
    }

    IEnumerator Go()
    {
        body.State = LiftsHat;
        yield return new WaitSeconds(FarewellSeconds);
        body.State = "";
        door.Open();
        yield return Walk(place, door.Outside, -140);
        Stand(false);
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
        if (body.State == Waves)
            body.Object.LocalAngles = new(0, 8 + 34 * MathF.Sin((float)World.Time.Now * 1.7f), 0);
    }
}
