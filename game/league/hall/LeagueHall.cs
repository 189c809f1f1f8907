namespace Vantor.League;

/// <summary>
/// The league's scene: a row of halls, one for each division. The current hall has guests on benches, five plinths for items, and Grace as the judge.
/// </summary>
public sealed class LeagueHall : Component
{
    public const int PlinthCount = 5;

    /// <summary>Distance between two plinths, in metres.</summary>
    public const float PlinthSpacing = 1.32f;

    /// <summary>Height of an item's centre above the floor, in metres.</summary>
    public const float ItemCentreHeightAboveFloor = 1;

    const int GuestCount = 14;
    const float HallSpacing = 20, CameraMoveSeconds = 0.9f, SitSeconds = 0.22f, ComfortSeconds = 0.9f,
        PatSeconds = 0.16f, DimFactor = 0.4f, JudgeWalkSeconds = 0.35f, DoorOpenAngle = 112;

    static readonly Vector3 cameraPosition = new(0, 2.7f, 9.8f), cameraTarget = new(0, 0.95f, 0),
        gracePosition = new(-3.95f, 0, 0.1f), doorPosition = new(4.55f, 0, -4.3f), prizeTablePosition = new(6.1f, 0, -2.6f);

    static readonly Vector3 shiftBesideRanking = new(4.65f, 1.2f, -5.5f);

    static readonly Vector3 playerPosition = new(-1.7f, 0, 0.9f);

    static readonly Vector3 firstPlinthPosition = new(-(PlinthCount - 1) * PlinthSpacing / 2, 0, 0.6f);

    readonly Dictionary<int, SceneObject> halls = [];
    readonly List<LeaguePlinth> plinths = [];
    SceneLighting lighting = null!;
    SceneObject hallContents = null!, graceObject = null!;
    ModelView graceModel = null!, guests = null!, door = null!;
    SceneObject barrier = null!;

    /// <summary>The model of the player's character. It exists only while the scene after a demotion is shown.</summary>
    SceneObject? playerCharacter;
    int currentDivisionOrder;

    /// <summary>The items that the player had selected when a change of language created the league's page anew. Null if there is nothing to restore.</summary>
    public List<SlotLeagueData>? selectionToRestore;

    public VirtualCamera camera { get; private set; } = null!;

    /// <summary>The parent of all plinths. It stands at the position of the first plinth.</summary>
    public SceneObject plinthParent { get; private set; } = null!;

    public static LeagueHall Build(SceneObject root) => root.Add<LeagueHall>(hall =>
    {
        hall.lighting = root.Get<SceneLighting>()!;
        hall.camera = MinVisibleWidthCamera.Build(root, cameraPosition, cameraTarget, minWidthAtTarget: 10, fieldOfView: 34);
        hall.hallContents = new SceneObject("company", root);
        hall.plinthParent = new SceneObject("plinths", hall.hallContents) { LocalPosition = firstPlinthPosition };
        for (var index = 0; index < PlinthCount; index++)
            hall.plinths.Add(
                LeaguePlinth.Build(new SceneObject($"plinth {index + 1}", hall.plinthParent) { LocalPosition = new(index * PlinthSpacing, 0, 0) }));
        hall.guests = hall.hallContents.AddModel("league_guests");
        hall.door = hall.hallContents.AddModel("league_door", doorPosition);
        hall.barrier = hall.hallContents.AddModel("league_cord", doorPosition + new Vector3(0, 0, 0.7f)).Object;
        hall.hallContents.AddModel("league_prizes", prizeTablePosition);
        hall.graceObject = new SceneObject("grace", hall.hallContents)
        {
            LocalPosition = gracePosition,
            LocalEulerAngles = new(0, 24, 0),
            LocalScale = new(0.84f),
        };
        hall.graceModel = hall.graceObject.Add<ModelView>(static model => model.ModelName = "character_grace");
        var lens = new SceneObject("lens", hall.graceObject) { LocalPosition = new(0.52f, 1.02f, 0.34f) };
        lens.Add<ModelView>(static model => model.ModelName = "league_lens");
        hall.SetGuestCount(GuestCount);
    });

    /// <summary>Shows the hall of a division and moves the camera there.</summary>
    /// <param name="canEnter">False if the player can't join this division. A cord then blocks the hall's door.</param>
    public void ShowDivision(int divisionOrder, bool canEnter)
    {
        var isCameraMoving = currentDivisionOrder != 0 && currentDivisionOrder != divisionOrder;
        if (!halls.ContainsKey(divisionOrder))
        {
            halls[divisionOrder] = new SceneObject($"hall {divisionOrder}", Object) { LocalPosition = new(divisionOrder * HallSpacing, 0, 0) };
            halls[divisionOrder].Add<ModelView>(model => model.ModelName = $"league_hall_{divisionOrder}");
        }

        var previousDivision = currentDivisionOrder;
        currentDivisionOrder = divisionOrder;
        hallContents.LocalPosition = new(divisionOrder * HallSpacing, 0, 0);
        barrier.SetActive(!canEnter);
        door.FindPart("leaf")!.LocalEulerAngles = new(0, canEnter ? DoorOpenAngle : 0, 0);
        lighting.LightingWhileEnabled = LeagueHallLighting.GetDivisionLighting(divisionOrder);
        var targetPosition = cameraPosition + new Vector3(divisionOrder * HallSpacing, 0, 0);
        World.Tweens.Kill(camera.Object);
        if (isCameraMoving)
            // starts the camera only 5 metres away from its new position, so that it doesn't pass all the halls in between
            camera.Object.LocalPosition = targetPosition + new Vector3(Math.Sign(previousDivision - divisionOrder) * 5, 0, 0);
        else
            camera.Object.LocalPosition = targetPosition;
        camera.Object.TweenLocalPosition(targetPosition, CameraMoveSeconds, Ease.QuadOut);
        foreach (var (hallOrder, hall) in halls)
            hall.SetActive(hallOrder == divisionOrder);
    }

    /// <summary>Moves the camera so that all plinths are visible to the left of the ranking, or moves it back if the ranking isn't shown.</summary>
    public void MoveCameraForRanking(bool isRankingShown)
    {
        camera.ViewShift = isRankingShown ? shiftBesideRanking : Vector3.Zero;
        graceObject.SetActive(!isRankingShown);
    }

    // --- benches

    void SetGuestCount(int count)
    {
        for (var number = 1; number <= GuestCount; number++)
            GetGuest(number).LocalScale = number <= count ? Vector3.One : new(0.001f);
    }

    SceneObject GetGuest(int number) => guests.FindPart($"guest{number}")!;

    /// <summary>Lets the guests sit down on the benches, one after another.</summary>
    public IEnumerator SeatGuests()
    {
        SetGuestCount(0);
        for (var number = 1; number <= GuestCount; number++)
        {
            GetGuest(number).TweenScale(Vector3.One, SitSeconds, Ease.BackOut);
            HelperCore.TriggerAudio("league_sit");
            yield return new WaitSeconds(SitSeconds);
        }
    }

    public void ShowAllGuests() => SetGuestCount(GuestCount);

    // --- plinths

    /// <summary>Dims the hall and switches on the lamps of all plinths, or restores the normal light.</summary>
    public void SetPlinthLamps(bool isOn)
    {
        var normalLighting = LeagueHallLighting.GetDivisionLighting(currentDivisionOrder);
        lighting.LightingWhileEnabled = isOn
            ? normalLighting with { SunStrength = normalLighting.SunStrength * DimFactor, SkyStrength = normalLighting.SkyStrength * DimFactor }
            : normalLighting;
        plinths.ForEach(plinth => plinth.SwitchLamp(isOn));
    }

    public void ShowItems(IEnumerable<SlotLeagueData> slots, Func<RuntimeItemData, bool> hasBonus, bool isAnimated)
    {
        for (var number = 1; number <= PlinthCount; number++)
        {
            var item = slots.FirstOrDefault(slot => slot.slotNumber == number)?.item;
            if (plinths[number - 1].PlaceItemIfDifferent(item, item is not null && hasBonus(item), isAnimated) && isAnimated)
                MoveJudgeToItem(number);
        }
    }

    /// <summary>Lets Grace, the judge, step towards the plinths for a moment, surprised by a new item.</summary>
    void MoveJudgeToItem(int slotNumber)
    {
        World.Tweens.Kill(graceObject);
        var plinthPosition = gracePosition + new Vector3(0.5f + 0.12f * slotNumber, 0, 0.2f);
        graceObject.TweenLocalPosition(plinthPosition, JudgeWalkSeconds, Ease.QuadOut).OnEnd = () =>
            graceObject.TweenLocalPosition(gracePosition, JudgeWalkSeconds, Ease.QuadInOut, delay: 0.5f);
        ShowJudgesMood("surprised", 1.2f);
    }

    /// <summary>Lets Grace, the judge, shake her head, because the player tried to show two items of the same type.</summary>
    public void ShakeJudgesHead()
    {
        StartRoutine(nameof(Shake), Shake());

        IEnumerator Shake()
        {
            graceModel.ModelStateName = "sad";
            for (var turn = 0; turn < 3; turn++)
            {
                yield return graceObject.TweenRotation(Maths.AnglesToRotation(new(0, 4, 0)), 0.12f, Ease.QuadInOut);
                yield return graceObject.TweenRotation(Maths.AnglesToRotation(new(0, 44, 0)), 0.12f, Ease.QuadInOut);
            }

            yield return graceObject.TweenRotation(Maths.AnglesToRotation(new(0, 24, 0)), 0.12f, Ease.QuadInOut);
            graceModel.ModelStateName = "neutral";
        }
    }

    void ShowJudgesMood(string mood, float seconds)
    {
        StartRoutine(nameof(ShowJudgesMood), Show());

        IEnumerator Show()
        {
            graceModel.ModelStateName = mood;
            yield return new WaitSeconds(seconds);
            graceModel.ModelStateName = "neutral";
        }
    }

    // --- end of the week

    /// <summary>Animates the result of the player's week. After a promotion, the door to the next hall opens.
    /// After a demotion, the plinths are carried out.</summary>
    public void ShowWeekResult(PlayerLeagueAllocation allocation)
    {
        var leaf = door.FindPart("leaf")!;
        World.Tweens.Kill(leaf);
        leaf.LocalEulerAngles = default;
        barrier.SetActive(false);
        graceModel.ModelStateName =
            allocation switch { PlayerLeagueAllocation.UP => "king_of_the_auction", PlayerLeagueAllocation.DOWN => "sad", _ => "happy" };
        if (allocation == PlayerLeagueAllocation.UP)
            leaf.TweenRotation(Maths.AnglesToRotation(new(0, DoorOpenAngle, 0)), 1.1f, Ease.QuadInOut);
        else if (allocation == PlayerLeagueAllocation.DOWN)
            StartRoutine(nameof(CarryPlinthsOut), CarryPlinthsOut());
    }

    IEnumerator CarryPlinthsOut()
    {
        SceneObject[] porters = [Porter(-0.9f), Porter((PlinthCount - 1) * PlinthSpacing + 0.9f)];
        yield return new WaitSeconds(0.8f);
        yield return plinthParent.TweenLocalPosition(firstPlinthPosition + new Vector3(0, 0.22f, 0), 0.3f, Ease.QuadOut);
        yield return plinthParent.TweenLocalPosition(firstPlinthPosition + new Vector3(-13, 0.22f, 0), 3.2f, Ease.QuadIn);
        Array.ForEach(porters, static porter => porter.Destroy());
        yield return StartRoutine(nameof(ComfortPlayer), ComfortPlayer());

        SceneObject Porter(float x)
        {
            var porter = new SceneObject("porter", plinthParent) { LocalPosition = new(x, 0, 0), LocalEulerAngles = new(0, -90, 0), LocalScale = new(0.9f) };
            porter.Add<ModelView>(static one => one.ModelName = "person_worker");
            return porter;
        }
    }

    /// <summary>Lets Grace, the judge, comfort the player's character after a demotion.</summary>
    IEnumerator ComfortPlayer()
    {
        playerCharacter = new SceneObject("player", hallContents) { LocalPosition = playerPosition, LocalEulerAngles = new(0, -20, 0), LocalScale = new(0.8f) };
        var player = playerCharacter.Add<ModelView>(static model =>
            (model.ModelName, model.ModelStateName) = ($"player_character{GameData.Get<RuntimePlayerInfoScriptable>().Data.avatarIndex}", "sad"));
        playerCharacter.TweenScale(new(0.8f), 0.3f, Ease.BackOut);
        graceObject.TweenRotation(Maths.AnglesToRotation(new(0, 72, 0)), ComfortSeconds, Ease.QuadInOut);
        yield return graceObject.TweenLocalPosition(playerPosition + new Vector3(-0.9f, 0, 0), ComfortSeconds, Ease.QuadInOut);
        graceModel.ModelStateName = "act_deal";
        for (var pat = 0; pat < 3; pat++)
        {
            yield return graceObject.TweenRotation(Maths.AnglesToRotation(new(7, 72, 0)), PatSeconds, Ease.QuadIn);
            HelperCore.TriggerAudio("league_sit");
            yield return graceObject.TweenRotation(Maths.AnglesToRotation(new(0, 72, 0)), PatSeconds, Ease.QuadOut);
        }

        player.ModelStateName = "happy";
    }

    /// <summary>Returns the hall to its normal state after the animation of the week's result.</summary>
    public void ResetHall()
    {
        StopRoutine(nameof(CarryPlinthsOut));
        StopRoutine(nameof(ComfortPlayer));
        playerCharacter.NullIfDestroyed()?.Destroy();
        playerCharacter = null;
        World.Tweens.Kill(graceObject);
        graceObject.LocalPosition = gracePosition;
        graceObject.LocalEulerAngles = new(0, 24, 0);
        World.Tweens.Kill(plinthParent);
        plinthParent.LocalPosition = firstPlinthPosition;
        graceModel.ModelStateName = "neutral";
        SetPlinthLamps(false);
        ShowAllGuests();
    }
}
