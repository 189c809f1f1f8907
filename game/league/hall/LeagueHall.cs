namespace Vantor.League;

/// <summary>
/// The league's scene: a row of halls, one for each division. The current hall has guests behind desks, five plinths for items, and Grace as the judge.
/// </summary>
public sealed class LeagueHall : Component
{
    public const int PlinthCount = 5;

    /// <summary>Distance between two plinths, in metres.</summary>
    public const float PlinthSpacing = 1.32f;

    /// <summary>Height of an item's centre above the floor, in metres.</summary>
    public const float ItemCentreHeightAboveFloor = 1;

    /// <summary>Distance between the centres of two halls, in metres.</summary>
    const float HallSpacing = 20;
    const float CameraMoveSeconds = 0.9f, ComfortSeconds = 1.3f, PlayerWalkSeconds = 3.4f, PatSeconds = 0.2f, JudgeWalkSeconds = 0.7f;

    /// <summary>The width that is always visible, in metres. A tall window shows only the plinths, without Grace at their left, so that they are larger.</summary>
    const float VisibleWidth = 10, VisibleWidthInTallWindow = 7.2f;

    /// <summary>The share of the hall's light that is left while the lamps of the plinths are on.</summary>
    const float DimFactor = 0.4f;

    /// <summary>Angles around the vertical axis, in degrees.</summary>
    const float DoorClosedAngle = 0, DoorOpenAngle = 112, GraceAngle = 24, GraceAngleToPlayer = 72,
        AngleToFront = 0, AngleToLeft = -90, AngleToRight = 90, AngleToBack = -180;

    static readonly Vector3 cameraPosition = new(0, 2.7f, 9.8f), cameraTarget = new(0, 0.95f, 0),
        gracePosition = new(-4.5f, 0, 0.1f), playerPosition = new(-1.7f, 0, 0.9f),
        doorPosition = new(4.55f, 0, -4.3f), prizeTablePosition = new(6.1f, 0, -2.6f);

    /// <summary>Where the player's character cheers: beside the plinths, so that all items stay visible.</summary>
    static readonly Vector3 winnerPosition = new(3.75f, 0, 1.1f);

    /// <summary>How far the camera's view is shifted while the ranking covers the right side of the screen.</summary>
    static readonly Vector3 shiftBesideRanking = new(4.8f, 1, -6);

    /// <summary>The porter's position relative to the centre of the truck, whose handle he holds.</summary>
    static readonly Vector3 porterFromTruck = new(4.25f, 0, 0);

    /// <summary>The truck's position under the plinths, relative to the first one.</summary>
    static readonly Vector3 loadingPosition = new((PlinthCount - 1) * PlinthSpacing / 2, 0, 0);

    static readonly Vector3 firstPlinthPosition = new(-(PlinthCount - 1) * PlinthSpacing / 2, 0, 0.6f);

    readonly Dictionary<int, SceneObject> halls = [];
    readonly List<LeaguePlinth> plinths = [];
    SceneLighting lighting = null!;

    /// <summary>The plinths, the guests, the door and Grace. They exist only once, and move to the hall that is shown.</summary>
    SceneObject hallContents = null!;
    SceneObject graceObject = null!;
    ModelView graceModel = null!, door = null!;
    SceneObject barrier = null!;

    /// <summary>The model of the player's character. It exists only while the scene after a promotion or a demotion is shown.</summary>
    SceneObject? playerCharacter;
    int currentDivisionOrder;

    /// <summary>The width that is visible in a tall window now, in metres.</summary>
    float widthInTallWindow = VisibleWidthInTallWindow;

    LeagueGuests guests = null!;

    /// <summary>The items that the player had selected when a change of language created the league's page anew. Null if there is nothing to restore.</summary>
    public List<SlotLeagueData>? selectionToRestore;

    public MinVisibleWidthCamera camera { get; private set; } = null!;

    /// <summary>The parent of all plinths. It stands at the position of the first plinth.</summary>
    public SceneObject plinthParent { get; private set; } = null!;

    public static LeagueHall Build(SceneObject root) => root.Add<LeagueHall>(hall =>
    {
        hall.lighting = root.Get<SceneLighting>()!;
        hall.camera = MinVisibleWidthCamera.Build(root, cameraPosition, cameraTarget, minWidthAtTarget: VisibleWidth, fieldOfView: 34);
        hall.hallContents = new SceneObject("company", root);
        hall.AddPlinths();
        hall.guests = LeagueGuests.Build(hall.hallContents);
        hall.door = hall.hallContents.AddModel("league_door", doorPosition);
        hall.barrier = hall.hallContents.AddModel("league_cord", doorPosition + new Vector3(0, 0, 0.7f)).Object;
        hall.hallContents.AddModel("league_prizes", prizeTablePosition);
        hall.AddGrace();
    });

    protected override void OnStep() => camera.minWidthAtTarget = World.Ui.IsScreenTall ? widthInTallWindow : VisibleWidth;

    void AddPlinths()
    {
        plinthParent = new SceneObject("plinths", hallContents) { LocalPosition = firstPlinthPosition };
        for (var index = 0; index < PlinthCount; index++)
        {
            var plinthObject = new SceneObject($"plinth {index + 1}", plinthParent) { LocalPosition = GetPlaceInRow(index) };
            plinths.Add(LeaguePlinth.Build(plinthObject));
        }
    }

    /// <summary>Adds Grace, the judge, with a magnifying glass.</summary>
    void AddGrace()
    {
        graceObject = new SceneObject("grace", hallContents)
        {
            LocalPosition = gracePosition,
            LocalEulerAngles = new(0, GraceAngle, 0),
            LocalScale = new(0.84f),
        };
        graceModel = graceObject.Add<ModelView>(static model => model.ModelName = "league_judge");
    }

    /// <summary>Shows the hall of a division and moves the camera there.</summary>
    /// <param name="canEnter">False if the player can't join this division. A cord then blocks the hall's door.</param>
    public void ShowDivision(int divisionOrder, bool canEnter)
    {
        if (!halls.ContainsKey(divisionOrder))
            halls[divisionOrder] = AddHall(divisionOrder);

        // the halls share their guests, plinths and door
        hallContents.LocalPosition = GetHallPosition(divisionOrder);
        barrier.SetActive(!canEnter);
        SetDoorAngle(canEnter ? DoorOpenAngle : 0);
        lighting.LightingWhileEnabled = LeagueHallLighting.GetDivisionLighting(divisionOrder);

        MoveCamera(previousDivisionOrder: currentDivisionOrder, divisionOrder);
        currentDivisionOrder = divisionOrder;
        foreach (var (hallOrder, hall) in halls)
            hall.SetActive(hallOrder == divisionOrder);
    }

    SceneObject AddHall(int divisionOrder)
    {
        var hall = new SceneObject($"hall {divisionOrder}", Object) { LocalPosition = GetHallPosition(divisionOrder) };
        hall.Add<ModelView>(model => model.ModelName = $"league_hall_{divisionOrder}");
        return hall;
    }

    static Vector3 GetHallPosition(int divisionOrder) => new(divisionOrder * HallSpacing, 0, 0);

    /// <summary>Moves the camera to another hall.</summary>
    /// <param name="previousDivisionOrder">0 if no hall was shown before. The camera is then at its new position at once.</param>
    void MoveCamera(int previousDivisionOrder, int divisionOrder)
    {
        World.Tweens.Kill(camera.Object);

        // the camera starts only 5 metres beside its new position, so that it doesn't pass all the halls in between
        var isFirstHall = previousDivisionOrder == 0;
        var startDistance = isFirstHall ? 0 : Math.Sign(previousDivisionOrder - divisionOrder) * 5;
        var targetPosition = cameraPosition + GetHallPosition(divisionOrder);
        camera.Object.LocalPosition = targetPosition + new Vector3(startDistance, 0, 0);
        camera.Object.TweenLocalPosition(targetPosition, CameraMoveSeconds, Ease.QuadOut);
    }

    /// <summary>Moves the camera so that all plinths are visible to the left of the ranking, or moves it back if no ranking covers the right side.</summary>
    public void MoveCameraForRanking(bool isRankingAtRight)
    {
        var targetShift = isRankingAtRight ? shiftBesideRanking : Vector3.Zero;
        World.Tweens.Kill(camera);
        var move = new ValueTween<Vector3>(camera, () => camera.ViewShift, targetShift, value => camera.ViewShift = value, Vector3.Lerp)
        { Seconds = CameraMoveSeconds, Ease = Ease.QuadInOut };

        // Grace stays visible until the camera has moved. Beside the ranking, the edge of the screen would cut her off
        graceObject.SetActive(true);
        move.OnEnd = () => graceObject.SetActive(!isRankingAtRight);
    }

    /// <summary>Lets the guests come in through the door while the server looks for the player's group. Then closes the door.</summary>
    public void LetGuestsIn() => StartRoutine(nameof(AnimateArrival), AnimateArrival());

    IEnumerator AnimateArrival()
    {
        const float closeSeconds = 0.5f;
        SetDoorAngle(DoorOpenAngle);
        guests.ComeIn(doorPosition);
        yield return new WaitUntil(() => !guests.AreArriving);
        yield return Turn(DoorLeaf, DoorClosedAngle, closeSeconds);
    }

    // --- plinths

    /// <summary>Dims the hall, and switches on the lamps of the plinths one after another.</summary>
    public IEnumerator LightPlinths()
    {
        const float secondsBetweenLamps = 0.3f;
        lighting.LightingWhileEnabled = Dim(LeagueHallLighting.GetDivisionLighting(currentDivisionOrder));
        foreach (var plinth in plinths)
        {
            yield return new WaitSeconds(secondsBetweenLamps);
            plinth.SwitchLamp(isOn: true);
        }
    }

    /// <summary>Restores the normal light, in which only the lamps of plinths with items are on.</summary>
    public void RestoreLight()
    {
        lighting.LightingWhileEnabled = LeagueHallLighting.GetDivisionLighting(currentDivisionOrder);
        plinths.ForEach(static plinth => plinth.SwitchLamp(isOn: false));
    }

    /// <summary>Celebrates the first place: the guests and Grace cheer, and the player's items jump on their plinths, one after another.</summary>
    public IEnumerator CelebrateFirstPlace()
    {
        const float secondsBetweenItems = 0.2f, secondsAfterLastItem = 0.2f;
        HelperCore.TriggerAudio("league_lights");
        guests.Cheer(hopCount: 2);
        LetJudgeCheer(hopCount: 3);
        foreach (var plinth in plinths)
        {
            plinth.LetItemJump();
            yield return new WaitSeconds(secondsBetweenItems);
        }

        yield return new WaitSeconds(secondsAfterLastItem);
    }

    static Lighting Dim(Lighting normalLighting) => normalLighting with
    {
        SunStrength = normalLighting.SunStrength * DimFactor,
        SkyStrength = normalLighting.SkyStrength * DimFactor,
    };

    /// <summary>Puts the items of the slots on the plinths. Plinths without an item in their slot become empty.</summary>
    /// <param name="hasBonus">Returns whether an item gets this week's bonus.</param>
    /// <param name="comeFromInventory">True if new items fly from the inventory to their plinths. Otherwise, they fall on them from above.</param>
    public void ShowItems(IEnumerable<SlotLeagueData> slots, Func<RuntimeItemData, bool> hasBonus, bool isAnimated, bool comeFromInventory = false)
    {
        // a point in front of the plinths that the inventory covers on the screen
        var inventoryPosition = hallContents.Position + new Vector3(2.1f, 0, 3);
        Vector3? flightStart = comeFromInventory ? inventoryPosition : null;
        for (var number = 1; number <= PlinthCount; number++)
        {
            var item = slots.FirstOrDefault(slot => slot.slotNumber == number)?.item;
            var hasWeeklyScoreBonus = item is not null && hasBonus(item);
            var isNewItem = plinths[number - 1].PlaceItemIfDifferent(item, hasWeeklyScoreBonus, isAnimated, flightStart);
            if (isNewItem && isAnimated)
                SurpriseJudge();
        }
    }

    /// <summary>Lets Grace, the judge, step back from the plinths for a moment, surprised by a new item.</summary>
    void SurpriseJudge()
    {
        World.Tweens.Kill(graceObject);
        var stepBack = new Vector3(-0.2f, 0, -0.4f);
        WalkJudgeTo(gracePosition + stepBack, JudgeWalkSeconds, Ease.QuadOut).OnEnd = MoveJudgeBack;
        ShowJudgesMood("surprised", seconds: 1.2f);
    }

    void MoveJudgeBack() => WalkJudgeTo(gracePosition, JudgeWalkSeconds, Ease.QuadInOut, delay: 0.5f);

    /// <summary>Lets Grace, the judge, walk to a position in the hall.</summary>
    ValueTween<Vector3> WalkJudgeTo(Vector3 position, float seconds, Ease ease, float delay = 0) => WalkTo(graceModel, position, seconds, ease, delay);

    /// <summary>Lets a person walk to a position in the hall, without turning. Afterwards, the person's legs are together.</summary>
    static ValueTween<Vector3> WalkTo(ModelView person, Vector3 position, float seconds, Ease ease, float delay = 0)
    {
        var personObject = person.Object;
        var startPosition = personObject.LocalPosition;
        return new(personObject, () => personObject.LocalPosition, position, Move, Vector3.Lerp) { Seconds = seconds, Ease = ease, DelaySeconds = delay };

        void Move(Vector3 newPosition)
        {
            personObject.LocalPosition = newPosition;
            var hasArrived = newPosition == position;
            person.WalkedMetres = hasArrived ? 0 : Vector3.Distance(newPosition, startPosition);
        }
    }

    /// <summary>Lets Grace, the judge, shake her head, because the player tried to show two items of the same type.</summary>
    public void ShakeJudgesHead() => StartRoutine(nameof(AnimateHeadShake), AnimateHeadShake());

    /// <summary>Turns Grace, the judge, quickly to both sides three times, while she looks sad.</summary>
    IEnumerator AnimateHeadShake()
    {
        const float turnSeconds = 0.12f, turnDegrees = 20;
        graceModel.ModelStateName = "sad";
        for (var shake = 0; shake < 3; shake++)
        {
            yield return TurnJudge(GraceAngle - turnDegrees, turnSeconds);
            yield return TurnJudge(GraceAngle + turnDegrees, turnSeconds);
        }

        yield return TurnJudge(GraceAngle, turnSeconds);
        graceModel.ModelStateName = "neutral";
    }

    /// <summary>Turns Grace, the judge, around the vertical axis to an angle in degrees.</summary>
    Tween TurnJudge(float angle, float seconds) => Turn(graceObject, angle, seconds);

    /// <summary>Turns a person or the door around the vertical axis to an angle in degrees.</summary>
    static Tween Turn(SceneObject target, float angle, float seconds) =>
        target.TweenRotation(Maths.AnglesToRotation(new(0, angle, 0)), seconds, Ease.QuadInOut);

    /// <summary>Changes the judge's facial expression for some seconds.</summary>
    void ShowJudgesMood(string mood, float seconds) => StartRoutine(nameof(AnimateJudgesMood), AnimateJudgesMood(mood, seconds));

    IEnumerator AnimateJudgesMood(string mood, float seconds)
    {
        graceModel.ModelStateName = mood;
        yield return new WaitSeconds(seconds);
        graceModel.ModelStateName = "neutral";
    }

    // --- end of the week

    SceneObject DoorLeaf => door.FindPart("leaf")!;

    /// <summary>Closes the door to the next hall at once.</summary>
    public void CloseDoor() => SetDoorAngle(0);

    void SetDoorAngle(float degrees)
    {
        // the door may still be opening
        World.Tweens.Kill(DoorLeaf);
        DoorLeaf.LocalEulerAngles = new(0, degrees, 0);
    }

    /// <summary>Lets the player's character come in from the right, and cheer in front of the plinths.</summary>
    IEnumerator ShowWinner()
    {
        const float turnSeconds = 0.3f, startX = 6.7f, metresPerSecond = 2.6f;
        const int hopCount = 6;
        var playerModel = AddPlayerCharacter(winnerPosition with { X = startX }, "neutral");

        // a tall window usually shows nothing beside the plinths
        this.TweenValue(() => widthInTallWindow, VisibleWidth, width => widthInTallWindow = width, CameraMoveSeconds, Ease.QuadInOut);
        yield return WalkTo(playerModel, winnerPosition, (startX - winnerPosition.X) / metresPerSecond, Ease.QuadOut);
        yield return Turn(playerModel.Object, AngleToFront, turnSeconds);

        guests.Cheer(hopCount);
        LetJudgeCheer(hopCount);
        yield return Cheer(playerModel, hopCount);
    }

    /// <summary>Lets Grace, the judge, raise her arms and hop.</summary>
    void LetJudgeCheer(int hopCount) => StartRoutine(nameof(LetJudgeCheer), Cheer(graceModel, hopCount));

    /// <summary>Lets a person raise both arms and hop in the same place.</summary>
    static IEnumerator Cheer(ModelView person, int hopCount)
    {
        const float secondsPerHop = 0.45f, hopHeight = 0.16f;
        var place = person.Object.LocalPosition with { Y = 0 };
        person.ModelStateName = "happy";
        yield return person.Object.TweenValue(static () => 0, hopCount,
            hops => person.Object.LocalPosition = place + new Vector3(0, hopHeight * Maths.GetHopHeight(hops), 0), hopCount * secondsPerHop, Ease.Linear);
        person.ModelStateName = "neutral";
    }

    /// <summary>Animates the result of the player's week. After a promotion, the player's character cheers together with the guests.
    /// After a demotion, a porter takes the plinths away.</summary>
    public void ShowWeekResult(PlayerLeagueAllocation allocation)
    {
        switch (allocation)
        {
            case PlayerLeagueAllocation.UP:
                StartRoutine(nameof(ShowWinner), ShowWinner());
                break;
            case PlayerLeagueAllocation.DOWN:
                graceModel.ModelStateName = "sad";
                guests.ShowDisappointment();
                StartRoutine(nameof(CarryPlinthsOut), CarryPlinthsOut());
                break;
            default:
                LetJudgeCheer(hopCount: 3);
                LetGuestsCheer(hopCount: 3);
                break;
        }
    }

    public void LetGuestsCheer(int hopCount) => guests.Cheer(hopCount);

    /// <summary>Lets a porter push a truck under the plinths, and pull them out of the hall. Grace then comforts the player.</summary>
    IEnumerator CarryPlinthsOut()
    {
        // outside the player's view, at the right
        var truckStart = loadingPosition + new Vector3(10, 0, 0);
        var porter = AddPorter(truckStart + porterFromTruck);
        guests.WatchedObject = porter.Object;
        var truck = plinthParent.AddModel("league_truck", truckStart).Object;
        try
        {
            yield return PushTruckUnderPlinths(porter, truck);
            yield return TurnPorterToRight(porter);
            yield return PullPlinthsOut(porter);
        }
        finally
        {
            // this also happens if the player leaves the hall before the porter
            porter.Object.Destroy();
            truck.Destroy();
        }
    }

    /// <summary>Lets the porter push the truck into the hall from the right, until all plinths stand on it.</summary>
    IEnumerator PushTruckUnderPlinths(ModelView porter, SceneObject truck)
    {
        const float pushSeconds = 3.4f;
        var push = truck.TweenLocalPosition(loadingPosition, pushSeconds, Ease.SineInOut);
        WalkTo(porter, loadingPosition + porterFromTruck, pushSeconds, Ease.SineInOut);
        while (!push.IsDone)
        {
            yield return null;
            plinths.ForEach(plinth => LiftOntoTruck(plinth.Object, truck.LocalPosition.X));
        }
    }

    /// <summary>Lifts a plinth as far as the ramp at the truck's left end has moved under it. The plinth is tilted on the ramp.</summary>
    static void LiftOntoTruck(SceneObject plinth, float truckX)
    {
        const float truckHeight = 0.14f, rampFromTruck = -3.3f, rampLength = 1, plinthRadius = 0.56f, tiltDegrees = 7;

        // the ramp comes from the right, so it first reaches the plinth's right edge
        var rampX = truckX + rampFromTruck;
        var metresOnRamp = plinth.LocalPosition.X + plinthRadius - rampX;
        var liftedFraction = Math.Clamp(metresOnRamp / rampLength, 0, 1);
        var hasJustArrived = liftedFraction == 1 && plinth.LocalPosition.Y < truckHeight;
        plinth.LocalPosition = plinth.LocalPosition with { Y = liftedFraction * truckHeight };
        plinth.LocalEulerAngles = new(0, 0, tiltDegrees * MathF.Sin(liftedFraction * MathF.PI));
        if (hasJustArrived)
            HelperCore.TriggerAudio("league_sit");
    }

    /// <summary>Turns the porter to the right, while his hands stay at the truck's handle.</summary>
    static Tween TurnPorterToRight(ModelView porter)
    {
        const float turnSeconds = 0.5f;
        porter.FindPart("arms")!.TweenRotation(Quaternion.Identity, turnSeconds, Ease.QuadInOut);
        return Turn(porter.Object, AngleToRight, turnSeconds);
    }

    /// <summary>Moves the plinths out of the hall at the right, together with the porter. The player's character comes in past them.</summary>
    IEnumerator PullPlinthsOut(ModelView porter)
    {
        const float distanceToOutside = 11, distanceWhenPlayerEnters = 3, metresPerSecond = 2.8f, secondsToFullSpeed = 1.2f;
        var startPosition = plinthParent.LocalPosition;
        var (distance, speed) = (0f, 0f);
        while (distance < distanceToOutside)
        {
            // the porter starts slowly, because the plinths are heavy
            speed = MathF.Min(metresPerSecond, speed + metresPerSecond / secondsToFullSpeed * World.Time.DeltaSeconds);
            distance += speed * World.Time.DeltaSeconds;
            plinthParent.LocalPosition = startPosition + new Vector3(distance, 0, 0);
            porter.WalkedMetres = distance;

            // ComfortPlayer adds the character, so this happens only once
            if (distance >= distanceWhenPlayerEnters && playerCharacter is null)
                StartRoutine(nameof(ComfortPlayer), ComfortPlayer());
            yield return null;
        }
    }

    /// <summary>Adds a porter, who looks to the left and stretches his arms forward. He moves together with the plinths.</summary>
    /// <param name="position">The position relative to the first plinth.</param>
    ModelView AddPorter(Vector3 position)
    {
        var porterObject = new SceneObject("porter", plinthParent)
        {
            LocalPosition = position,
            LocalEulerAngles = new(0, AngleToLeft, 0),
            LocalScale = new(0.9f),
        };
        var porter = porterObject.Add<ModelView>(static model => model.ModelName = "league_porter");

        // in the model, the arms point backwards
        porter.FindPart("arms")!.LocalEulerAngles = new(0, AngleToBack, 0);
        return porter;
    }

    /// <summary>Lets Grace, the judge, comfort the player's character after a demotion.</summary>
    IEnumerator ComfortPlayer()
    {
        // the player comes in from the right, in front of the truck
        var playerModel = AddPlayerCharacter(new(6, 0, 2.4f), "sad");
        WalkTo(playerModel, playerPosition, PlayerWalkSeconds, Ease.QuadOut);
        yield return new WaitSeconds(PlayerWalkSeconds - ComfortSeconds);

        // Grace walks to the left side of the player, a little behind him, and turns towards the player on the way
        var positionBesidePlayer = playerPosition + new Vector3(-1.15f, 0, -0.25f);
        TurnJudge(GraceAngleToPlayer, ComfortSeconds);
        yield return WalkJudgeTo(positionBesidePlayer, ComfortSeconds, Ease.QuadInOut);

        // the player looks a little towards Grace
        const float playerAngleToGrace = -20;
        yield return Turn(playerModel.Object, playerAngleToGrace, seconds: 0.35f);

        // she pats the player on the back three times, and bends forward a little each time
        const float bendDegrees = 7;
        graceModel.ModelStateName = "act_deal";
        for (var pat = 0; pat < 3; pat++)
        {
            yield return graceObject.TweenRotation(Maths.AnglesToRotation(new(bendDegrees, GraceAngleToPlayer, 0)), PatSeconds, Ease.QuadIn);

            // a pat has the same sound as a guest who sits down
            HelperCore.TriggerAudio("league_sit");
            yield return graceObject.TweenRotation(Maths.AnglesToRotation(new(0, GraceAngleToPlayer, 0)), PatSeconds, Ease.QuadOut);
        }

        // the player is no longer sad, and the guests encourage him
        graceModel.ModelStateName = "neutral";
        playerModel.ModelStateName = "neutral";
        guests.Cheer(hopCount: 3);
    }

    /// <summary>Adds the player's character, which looks to the left. The guests watch it.</summary>
    ModelView AddPlayerCharacter(Vector3 position, string expression)
    {
        playerCharacter = new SceneObject("player", hallContents)
        {
            LocalPosition = position,
            LocalEulerAngles = new(0, AngleToLeft, 0),
            LocalScale = new(0.8f),
        };
        guests.WatchedObject = playerCharacter;
        return playerCharacter.Add<ModelView>(model =>
        {
            model.ModelName = $"player_character{GameData.Get<RuntimePlayerInfoScriptable>().Data.avatarIndex}";
            model.ModelStateName = expression;
        });
    }

    /// <summary>Returns the hall to its normal state after the animation of the week's result.</summary>
    /// <param name="hasGuests">True if the player's group sits on the benches, false if the player has no group yet.</param>
    public void ResetHall(bool hasGuests)
    {
        StopRoutine(nameof(CarryPlinthsOut));
        StopRoutine(nameof(ComfortPlayer));
        StopRoutine(nameof(ShowWinner));
        StopRoutine(nameof(LetJudgeCheer));
        StopRoutine(nameof(AnimateArrival));
        guests.Place(hasGuests);
        playerCharacter.NullIfDestroyed()?.Destroy();
        playerCharacter = null;
        World.Tweens.Kill(this);
        widthInTallWindow = VisibleWidthInTallWindow;

        World.Tweens.Kill(graceObject);
        graceObject.LocalPosition = gracePosition;
        graceObject.LocalEulerAngles = new(0, GraceAngle, 0);
        graceModel.ModelStateName = "neutral";
        graceModel.WalkedMetres = 0;

        World.Tweens.Kill(plinthParent);
        plinthParent.LocalPosition = firstPlinthPosition;
        ReturnPlinthsToRow();
        RestoreLight();
    }

    void ReturnPlinthsToRow()
    {
        for (var index = 0; index < PlinthCount; index++)
        {
            var plinth = plinths[index].Object;
            World.Tweens.Kill(plinth);
            plinth.LocalPosition = GetPlaceInRow(index);
            plinth.LocalRotation = Quaternion.Identity;
        }
    }

    /// <summary>Returns the position of a plinth relative to the first one.</summary>
    static Vector3 GetPlaceInRow(int index) => new(index * PlinthSpacing, 0, 0);
}
