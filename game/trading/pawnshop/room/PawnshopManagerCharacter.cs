namespace Vantor;

/// <summary>The pawnshop's manager, who stands beside the door and shows buyers the way in while she is hired.</summary>
public sealed class PawnshopManagerCharacter : Component
{
    const float WalkSeconds = 1.9f, GreetingSeconds = 0.9f;

    /// <summary>The part of a walk that leads through the street.</summary>
    const float StreetPart = 0.25f;

    /// <summary>The states of the manager's model: holding out a hand, throwing up her arms as a greeting, and the normal one.</summary>
    const string InvitingState = "act_deal", GreetingState = "happy", NormalState = "";

    /// <summary>The manager's place at the wall between the door and the window.</summary>
    static readonly Vector3 workPosition = new(-3.35f, 0, -4.1f);

    const string ModelName = "pawnshop_manager";

    /// <summary>All states of the manager's model. Build their meshes before she is shown.</summary>
    public static IEnumerable<(string Model, string State)> ModelStates =>
        [.. PersonPosture.StatesBetweenPostures.Select(static state => (ModelName, state)), (ModelName, InvitingState), (ModelName, GreetingState)];

    PawnshopDoor door = null!;
    ModelView body = null!;
    PersonPosture posture = null!;

    /// <summary>The way to the manager's place. Its two parts meet in front of the door.</summary>
    BezierCurve wayInStreet = new(), wayInShop = new();

    /// <summary>The direction in which the manager looks, in degrees. 0 is towards the player.</summary>
    float bodyAngle;

    /// <summary>True while the manager walks or greets the player, instead of waiting for buyers.</summary>
    bool isBusy;

    /// <summary>null until the manager has been shown or hidden for the first time.</summary>
    bool? isAtWork;

    public static PawnshopManagerCharacter Build(SceneObject parent, PawnshopDoor door) =>
        new SceneObject("manager", parent).Add<PawnshopManagerCharacter>(component =>
        {
            component.door = door;
            component.body = new SceneObject("body", component.Object) { IsActiveSelf = false }.Add<ModelView>(static view =>
            {
                view.ModelName = ModelName;
                view.MovesConstantly = true;
            });
            component.posture = new(component.body);

            var street = door.StreetPosition;
            var doorstep = door.DoorstepPosition;
            component.wayInStreet = new([street, street + new Vector3(-0.6f, 0, -0.4f), doorstep - new Vector3(0, 0, 0.8f), doorstep]);
            component.wayInShop = new([doorstep, doorstep + new Vector3(0, 0, 2.4f), workPosition + new Vector3(-0.8f, 0, 1.3f), workPosition]);
        });

    /// <summary>Shows or hides the manager. The first call places her immediately. Later calls let her walk in or out.</summary>
    public void SetManagerPresent(bool isPresent)
    {
        // null before the first call
        var wasAtWork = isAtWork;
        isAtWork = isPresent;
        if (wasAtWork == isPresent)
            return;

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
        isBusy = false;
    }

    /// <summary>Lets the manager come in from the street and greet the player.</summary>
    IEnumerator WalkIn()
    {
        // she must not meet a buyer in the doorway
        while (!door.IsWayOutFree)
            yield return null;

        // Walk then moves her from her place to the street, before the player sees her
        door.OpenAndRing();
        PlaceManager(isVisible: true);
        posture.ChangeTo(NormalState);
        yield return StartRoutine("walk", Walk(isComing: true));
        yield return StartRoutine("greet", Greet());
        isBusy = false;
    }

    /// <summary>Lets the manager say goodbye and leave.</summary>
    IEnumerator WalkOut()
    {
        yield return StartRoutine("greet", Greet());

        // she must not meet a buyer in the doorway
        while (!door.IsWayOutFree)
            yield return null;

        yield return StartRoutine("walk", Walk(isComing: false));
        PlaceManager(isVisible: false);
    }

    /// <summary>Lets the manager turn to the player, throw up her arms and bow. This is her greeting and her goodbye.</summary>
    IEnumerator Greet()
    {
        isBusy = true;
        const float maxBowAngle = 14, maxSwingAngle = 16;
        var startTime = World.Time.ScaledSeconds;
        var progress = 0f;
        posture.ChangeTo(GreetingState);
        while (progress < 1)
        {
            progress = MathF.Min(1, (float)(World.Time.ScaledSeconds - startTime) / GreetingSeconds);

            // bows once, and swings twice to both sides meanwhile
            var bowAngle = maxBowAngle * MathF.Sin(progress * MathF.PI);
            var swingAngle = maxSwingAngle * MathF.Sin(progress * 4 * MathF.PI);
            TurnBody(targetAngle: swingAngle, leanAngle: bowAngle);
            yield return null;
        }

        posture.ChangeTo(NormalState);
    }

    /// <summary>Turns the manager a little further towards an angle.</summary>
    /// <param name="leanAngle">How far she leans forwards, in degrees.</param>
    void TurnBody(float targetAngle, float leanAngle = 0)
    {
        bodyAngle = WalkingPeople.TurnTowards(bodyAngle, targetAngle, World.Time.DeltaSeconds);
        body.Object.LocalEulerAngles = new(leanAngle, bodyAngle, 0);
    }

    /// <summary>Moves the manager from the street to her place, or back.</summary>
    IEnumerator Walk(bool isComing)
    {
        const float metresOfWay = 5.5f;
        var metres = WalkingPeople.RoundToSteps(metresOfWay);
        door.IsManagerWalking = true;
        isBusy = true;
        var elapsedSeconds = 0f;

        // for a manager who comes, "WalkIn" has already opened the door
        var hasOpenedDoor = isComing;
        try
        {
            while (elapsedSeconds < WalkSeconds)
            {
                elapsedSeconds = MathF.Min(WalkSeconds, elapsedSeconds + World.Time.DeltaSeconds);
                var progress = Ease.SineInOut.GetProgress(elapsedSeconds / WalkSeconds);

                // when she leaves, the door opens shortly before she reaches it
                const float progressNearDoor = 0.3f;
                if (!hasOpenedDoor && progress > progressNearDoor)
                {
                    hasOpenedDoor = true;
                    door.OpenAndRing();
                }

                var height = body.MoveLegs(progress * metres);
                body.Object.LocalPosition = GetPositionOnWay(progress, isComing) + new Vector3(0, height, 0);

                // looks in the direction of the walk
                var direction = GetPositionOnWay(progress + 0.01f, isComing) - GetPositionOnWay(progress - 0.01f, isComing);
                TurnBody(MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI);
                yield return null;
            }
        }
        finally
        {
            // otherwise, buyers would wait forever if the walk is interrupted
            door.IsManagerWalking = false;
        }
    }

    /// <summary>Returns a point on the way between the street and the manager's place. It leads straight through the doorway, and then in a curve back to the
    /// wall beside the door.</summary>
    /// <param name="progress">0 at the start of the walk, 1 at its end.</param>
    Vector3 GetPositionOnWay(float progress, bool isComing)
    {
        var progressFromStreet = isComing ? progress : 1 - progress;
        return progressFromStreet < StreetPart
            ? wayInStreet.GetSegment(progressFromStreet / StreetPart)
            : wayInShop.GetSegment((progressFromStreet - StreetPart) / (1 - StreetPart));
    }

    /// <summary>Lets the waiting manager look around. While the door is open, she turns to it and holds out a hand.</summary>
    protected override void OnStep()
    {
        if (!body.Object.IsActiveSelf)
            return;

        posture.Update();
        if (isBusy)
            return;

        if (door.IsOpen)
        {
            const float angleToDoor = -40;
            posture.ChangeTo(InvitingState);
            TurnBody(angleToDoor);
            return;
        }

        const float maxLookAngle = 14;
        posture.ChangeTo(NormalState);
        TurnBody(maxLookAngle * MathF.Sin(World.Time.AnimationSeconds * 0.8f));
    }
}
