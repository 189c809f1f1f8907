namespace Vantor.League;

/// <summary>The guests of the league's hall. They come in through the door, stand behind the desks, watch what happens, and cheer.</summary>
public sealed class LeagueGuests : Component
{
    const int GuestCount = 14;

    /// <summary>How far a guest who hasn't arrived yet is below the place behind the desk, in metres. The desk then hides the guest.</summary>
    const float HiddenDepth = 1;

    /// <summary>How fast the guests come in, in metres per second, and the time between two of them.</summary>
    const float WalkSpeed = 7.5f, SecondsBetweenArrivals = 0.25f;

    /// <summary>How far a cheering guest stands up from the seat, and how much higher each hop is, in metres.</summary>
    const float StandingHeight = 0.2f, HopHeight = 0.1f;

    const float SecondsToStandUp = 0.35f, SecondsPerHop = 0.45f, SecondsBetweenGuests = 0.06f;

    /// <summary>Angles of a guest's arm, in degrees: while the guest sits, while the guest cheers, and by how much the raised arm waves.</summary>
    const float LoweredArmAngle = -9, RaisedArmAngle = -150, WavingAngle = 16;

    /// <summary>By how many degrees a disappointed guest leans forward.</summary>
    const float BowAngle = 9;

    ModelView model = null!;
    Guest[] guests = [];
    int arrivingCount;
    float walkedMetres;

    /// <summary>True until all guests who come in have reached their seats.</summary>
    public bool AreArriving => arrivingCount > 0;

    /// <summary>The person or thing at which all guests look. Null if they look around.</summary>
    public SceneObject? WatchedObject { get; set; }

    public static LeagueGuests Build(SceneObject hall)
    {
        var model = new SceneObject("guests", hall).Add<ModelView>(static view =>
        {
            view.ModelName = "league_guests";
            view.MovesConstantly = true;
        });
        return model.Object.Add<LeagueGuests>(created =>
        {
            created.model = model;
            created.guests =
            [
                .. Enumerable.Range(1, GuestCount)
                    .Select(number => model.FindPart($"guest{number}")!)
                    .Select(static body => new Guest(body, Arm: body.Children.First(IsWavingArm), Seat: body.LocalPosition))
                    .OrderBy(static guest => guest.Seat.X),
            ];

            // in this state, the arms can be moved
            model.ModelStateName = "act_wave";
            created.Place(areSeated: false);
        });

        // the arms of several guests are numbered
        static bool IsWavingArm(SceneObject part) => part.Name.StartsWith("waving_arm", StringComparison.Ordinal);
    }

    /// <summary>Puts all guests on their places or hides them behind the desks, also if they are still moving.</summary>
    public void Place(bool areSeated)
    {
        StopAllRoutines();
        arrivingCount = 0;
        WatchedObject = null;
        foreach (var guest in guests)
        {
            World.Tweens.Kill(guest.Body);
            World.Tweens.Kill(guest.Arm);
            guest.BowedDegrees = 0;
            guest.Body.LocalRotation = Quaternion.Identity;
            SetPose(guest, areSeated ? 0 : -HiddenDepth, raisedArm: 0);
        }
    }

    /// <summary>Lets the guests come in one after another. Those with the farthest places come first, so that none has to pass another one.</summary>
    /// <param name="door">The position of the door in the hall.</param>
    public void ComeIn(Vector3 door)
    {
        Place(areSeated: false);
        arrivingCount = GuestCount;
        for (var index = 0; index < GuestCount; index++)
            StartRoutine(WalkToSeat(guests[index], door, delaySeconds: index * SecondsBetweenArrivals));
    }

    IEnumerator WalkToSeat(Guest guest, Vector3 door, float delaySeconds)
    {
        const float turnSeconds = 0.25f;
        yield return new WaitSeconds(delaySeconds);

        var way = GetWayToSeat(guest.Seat, door);
        yield return guest.Body.TweenValue(static () => 0, to: 1, part => PlaceOnWay(guest.Body, way, part), way.Length / WalkSpeed, Ease.Linear);

        // their legs are together again
        arrivingCount--;
        if (arrivingCount == 0)
            model.WalkedMetres = walkedMetres = 0;

        HelperCore.TriggerAudio("league_sit");
        yield return guest.Body.TweenRotation(Quaternion.Identity, turnSeconds, Ease.QuadInOut);
    }

    /// <summary>Moves a guest to a point on the way to the seat. The guest looks ahead, and stays upright on the step.</summary>
    /// <param name="walkedPart">The part of the way behind the guest, from 0 to 1.</param>
    static void PlaceOnWay(SceneObject body, Path3D way, float walkedPart)
    {
        const float lookAheadMetres = 0.4f, minMetres = 0.05f;
        var point = way.GetPoint(walkedPart);
        var direction = way.GetPoint(walkedPart + lookAheadMetres / way.Length) - point;
        body.Position = point;
        if (direction.Length() > minMetres)
            body.Rotation = Maths.DirectionToRotation(direction with { Y = 0 });
    }

    /// <summary>Returns the way through the door, past the end of the desks, and up the step to a seat.</summary>
    Path3D GetWayToSeat(Vector3 seat, Vector3 door)
    {
        const float stepStart = 4.1f, stepEnd = 3.6f;
        Vector3[] points =
        [
            door + new Vector3(-1.15f, 0, -1), // behind the wall
            door + new Vector3(0, 0, -0.9f),
            new(door.X, 0, seat.Z),
            new(stepStart, 0, seat.Z),
            new(stepEnd, seat.Y, seat.Z),
            seat,
        ];
        return new([.. points.Select(point => Object.Position + point)]);
    }

    /// <summary>Lets the guests stand up, hop and wave, and then sit down again. Each begins a little later than the one beside it.</summary>
    public void Cheer(int hopCount) => StartRoutine(nameof(AnimateCheering), AnimateCheering(hopCount));

    IEnumerator AnimateCheering(int hopCount)
    {
        yield return new WaitUntil(() => !AreArriving);

        var cheeringSeconds = hopCount * SecondsPerHop + SecondsToStandUp;
        var totalSeconds = cheeringSeconds + GuestCount * SecondsBetweenGuests;
        for (var time = 0f; time < totalSeconds; time += World.Time.DeltaSeconds)
        {
            for (var index = 0; index < GuestCount; index++)
                ShowCheering(guests[index], Math.Clamp(time - index * SecondsBetweenGuests, 0, cheeringSeconds), cheeringSeconds);
            yield return null;
        }

        foreach (var guest in guests)
            SetPose(guest, height: 0, raisedArm: 0);
    }

    static void ShowCheering(Guest guest, float time, float cheeringSeconds)
    {
        // from 0 for a guest who sits to 1 for one who stands
        var secondsToSeat = MathF.Min(time, cheeringSeconds - time);
        var standing = Ease.SineInOut.GetProgress(Math.Clamp(secondsToSeat / SecondsToStandUp, 0, 1));
        var hops = time / SecondsPerHop;
        var waving = WavingAngle * MathF.Sin(hops * MathF.Tau) * standing;
        SetPose(guest, standing * (StandingHeight + HopHeight * Maths.GetHopHeight(hops)), raisedArm: standing, waving);
    }

    /// <summary>Lets the guests lean forward for a moment, because they are disappointed.</summary>
    public void ShowDisappointment()
    {
        const float secondsToBow = 0.5f, secondsToStay = 1.4f;
        for (var index = 0; index < GuestCount; index++)
        {
            var guest = guests[index];
            var delay = index * SecondsBetweenGuests;
            guest.Arm.TweenValue(static () => 0, BowAngle, angle => guest.BowedDegrees = angle, secondsToBow, Ease.QuadInOut, delay);
            guest.Arm.TweenValue(static () => BowAngle, 0, angle => guest.BowedDegrees = angle, secondsToBow, Ease.QuadInOut,
                delay + secondsToBow + secondsToStay);
        }
    }

    /// <summary>Moves a guest above or below the seat.</summary>
    /// <param name="height">The height above the seat, in metres.</param>
    /// <param name="raisedArm">How far one arm is raised, from 0 to 1.</param>
    static void SetPose(Guest guest, float height, float raisedArm, float wavingDegrees = 0)
    {
        guest.Body.LocalPosition = guest.Seat + new Vector3(0, height, 0);
        guest.Arm.LocalEulerAngles = new(0, 0, Maths.Lerp(LoweredArmAngle, RaisedArmAngle, raisedArm) + wavingDegrees);
    }

    protected override void OnStep()
    {
        if (AreArriving)
        {
            walkedMetres += WalkSpeed * World.Time.DeltaSeconds;
            model.WalkedMetres = walkedMetres;
            return;
        }

        for (var index = 0; index < GuestCount; index++)
            TurnToWatchedObject(guests[index], index);
    }

    /// <summary>Turns a guest a little further towards what all of them watch. Without that, the guest slowly looks to the left and to the right.</summary>
    void TurnToWatchedObject(Guest guest, int index)
    {
        const float lookingAroundDegrees = 12, maxDegrees = 55, radiansPerSecond = 1.4f, turnsPerSecond = 4;
        var time = (float)(World.Time.ScaledSeconds % 1000);
        var degrees = lookingAroundDegrees * MathF.Sin(time * radiansPerSecond + index * 2);
        if (WatchedObject.NullIfDestroyed() is { } watched)
        {
            var direction = watched.Position - guest.Body.Position;
            degrees = degrees / 4 + Math.Clamp(MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI, -maxDegrees, maxDegrees);
        }

        guest.TurnedDegrees = Maths.Lerp(guest.TurnedDegrees, degrees, MathF.Min(1, turnsPerSecond * World.Time.DeltaSeconds));
        guest.Body.LocalEulerAngles = new(guest.BowedDegrees, guest.TurnedDegrees, 0);
    }

    /// <summary>A guest, with the arm that waves and the place behind the desk.</summary>
    sealed record Guest(SceneObject Body, SceneObject Arm, Vector3 Seat)
    {
        public float TurnedDegrees { get; set; }

        public float BowedDegrees { get; set; }
    }
}
