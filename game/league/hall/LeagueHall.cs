namespace Vantor.League;

/// <summary>
/// The league's scene: a row of halls, one for each division. The current hall has guests on benches, five plinths for items, and Grace as the judge.
/// </summary>
public sealed class LeagueHall : Component
{
    public const int PlinthCount = 5;

    /// <summary>Distance between two plinths, in metres.</summary>
    public const float Spacing = 1.32f;

    /// <summary>Height of an item's centre above the floor, in metres.</summary>
    public const float ItemHeight = 1;

    const int GuestCount = 14;
    const float HallSpacing = 20, WalkSeconds = 0.9f, SitSeconds = 0.22f, ComfortSeconds = 0.9f,
        PatSeconds = 0.16f, DimFactor = 0.4f, BendSeconds = 0.35f, OpenAngle = 112;

    static readonly Vector3 cameraPosition = new(0, 2.7f, 9.8f), cameraTarget = new(0, 0.95f, 0),
        gracePosition = new(-3.95f, 0, 0.1f), doorPosition = new(4.55f, 0, -4.3f), prizesPosition = new(6.1f, 0, -2.6f);

    static readonly Vector3 cameraShift = new(4.65f, 1.2f, -5.5f);

    static readonly Vector3 playerPosition = new(-1.7f, 0, 0.9f);

    static readonly Vector3 plinthsPosition = new(-(PlinthCount - 1) * Spacing / 2, 0, 0.6f);

    readonly Dictionary<int, SceneObject> halls = [];
    readonly List<LeaguePlinth> plinths = [];
    SceneLighting lighting = null!;
    SceneObject people = null!, graceObject = null!;
    ModelView graceModel = null!, guests = null!, door = null!;
    SceneObject barrier = null!;

    /// <summary>The player's character, who is shown after a demotion; otherwise null.</summary>
    SceneObject? playerCharacter;
    int current;

    public VirtualCamera camera { get; private set; } = null!;

    /// <summary>The position of the first plinth.</summary>
    public SceneObject firstPlinth { get; private set; } = null!;

    public static LeagueHall Build(SceneObject home) => home.Add<LeagueHall>(hall =>
    {
        hall.lighting = home.Get<SceneLighting>()!;
        hall.camera = WideCamera.Build(home, cameraPosition, cameraTarget, width: 10, fieldOfView: 34);
        hall.people = new SceneObject("company", home);
        hall.firstPlinth = new SceneObject("plinths", hall.people) { LocalPosition = plinthsPosition };
        for (var index = 0; index < PlinthCount; index++)
            hall.plinths.Add(LeaguePlinth.Build(new SceneObject($"plinth {index + 1}", hall.firstPlinth) { LocalPosition = new(index * Spacing, 0, 0) }));
        hall.guests = hall.people.AddModel("league_guests");
        hall.door = hall.people.AddModel("league_door", doorPosition);
        hall.barrier = hall.people.AddModel("league_cord", doorPosition + new Vector3(0, 0, 0.7f)).Object;
        hall.people.AddModel("league_prizes", prizesPosition);
        hall.graceObject = new SceneObject("grace", hall.people) { LocalPosition = gracePosition, LocalAngles = new(0, 24, 0), LocalScale = new(0.84f) };
        hall.graceModel = hall.graceObject.Add<ModelView>(static one => one.ModelName = "character_grace");
        var lens = new SceneObject("lens", hall.graceObject) { LocalPosition = new(0.52f, 1.02f, 0.34f) };
        lens.Add<ModelView>(static one => one.ModelName = "league_lens");
        hall.SetGuestCount(GuestCount);
    });

    /// <summary>Moves the camera to the hall of a division.</summary>
    /// <param name="isOpen">False hangs a cord in front of the hall, because the player can't enter it.</param>
    public void ShowDivision(int order, bool isOpen)
    {
        var walks = current != 0 && current != order;
        if (!halls.ContainsKey(order))
        {
            halls[order] = new SceneObject($"hall {order}", Object) { LocalPosition = new(order * HallSpacing, 0, 0) };
            halls[order].Add<ModelView>(one => one.ModelName = $"league_hall_{order}");
        }
        var from = current;
        current = order;
        people.LocalPosition = new(order * HallSpacing, 0, 0);
        barrier.SetActive(!isOpen);
        door.GetPart("leaf")!.LocalAngles = new(0, isOpen ? OpenAngle : 0, 0);
        lighting.Lighting = LeagueLighting.Get(order);
        var place = cameraPosition + new Vector3(order * HallSpacing, 0, 0);
        World.Tweens.Kill(camera.Object);
        if (walks)
            // starts the camera 5 metres away, so that it never passes more than one hall
            camera.Object.LocalPosition = place + new Vector3(Math.Sign(from - order) * 5, 0, 0);
        else
            camera.Object.LocalPosition = place;
        camera.Object.TweenLocalPosition(place, WalkSeconds, Ease.QuadOut);
        foreach (var (number, hall) in halls)
            hall.SetActive(number == order);
    }

    /// <summary>Moves the camera so that all plinths are visible beside a table on the right half of the screen. False moves it back.</summary>
    public void ShiftCamera(bool hasTable)
    {
        camera.Shift = hasTable ? cameraShift : Vector3.Zero;
        graceObject.SetActive(!hasTable);
    }

    // --- benches

    void SetGuestCount(int count)
    {
        for (var number = 1; number <= GuestCount; number++)
            GetGuest(number).LocalScale = number <= count ? Vector3.One : new(0.001f);
    }

    SceneObject GetGuest(int number) => guests.GetPart($"guest{number}")!;

    /// <summary>Lets the guests sit down one after another.</summary>
    public IEnumerator FillBenches()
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

    /// <summary>Dims the hall and lights all plinths. False restores the normal light.</summary>
    public void LightPlinths(bool isOn)
    {
        var light = LeagueLighting.Get(current);
        lighting.Lighting = isOn ? light with { SunStrength = light.SunStrength * DimFactor, SkyStrength = light.SkyStrength * DimFactor } : light;
        plinths.ForEach(plinth => plinth.SetLamp(isOn));
    }

    public void ShowItems(IEnumerable<SlotLeagueData> slots, Func<RuntimeItemData, bool> hasBonus, bool isAnimated)
    {
        for (var number = 1; number <= PlinthCount; number++)
        {
            var item = slots.FirstOrDefault(slot => slot.slotNumber == number)?.item;
            if (plinths[number - 1].SetItem(item, item is not null && hasBonus(item), isAnimated) && isAnimated)
                LookAtItem(number);
        }
    }

    /// <summary>Lets Grace walk up to a plinth and look at its new item.</summary>
    void LookAtItem(int slotNumber)
    {
        World.Tweens.Kill(graceObject);
        var near = gracePosition + new Vector3(0.5f + 0.12f * slotNumber, 0, 0.2f);
        graceObject.TweenLocalPosition(near, BendSeconds, Ease.QuadOut).OnEnd = () =>
            graceObject.TweenLocalPosition(gracePosition, BendSeconds, Ease.QuadInOut, delay: 0.5f);
        ShowMood("surprised", 1.2f);
    }

    /// <summary>Lets Grace shake her head, because an item of the same type is already on a plinth.</summary>
    public void ShakeHead()
    {
        StartRoutine(nameof(Shake), Shake());

        IEnumerator Shake()
        {
            graceModel.State = "sad";
            for (var turn = 0; turn < 3; turn++)
            {
                yield return graceObject.TweenRotation(Maths.FromAngles(new(0, 4, 0)), 0.12f, Ease.QuadInOut);
                yield return graceObject.TweenRotation(Maths.FromAngles(new(0, 44, 0)), 0.12f, Ease.QuadInOut);
            }
            yield return graceObject.TweenRotation(Maths.FromAngles(new(0, 24, 0)), 0.12f, Ease.QuadInOut);
            graceModel.State = "neutral";
        }
    }

    void ShowMood(string mood, float seconds)
    {
        StartRoutine(nameof(ShowMood), Show());

        IEnumerator Show()
        {
            graceModel.State = mood;
            yield return new WaitSeconds(seconds);
            graceModel.State = "neutral";
        }
    }

    // --- end of the week

    /// <summary>Animates the week's result. After a promotion, the door to the next hall opens. After a demotion, the plinths are carried out.</summary>
    public void ShowResult(PlayerLeagueAllocation allocation)
    {
        var leaf = door.GetPart("leaf")!;
        World.Tweens.Kill(leaf);
        leaf.LocalAngles = default;
        barrier.SetActive(false);
        graceModel.State = allocation switch { PlayerLeagueAllocation.UP => "king_of_the_auction", PlayerLeagueAllocation.DOWN => "sad", _ => "happy" };
        if (allocation == PlayerLeagueAllocation.UP)
            leaf.TweenRotation(Maths.FromAngles(new(0, OpenAngle, 0)), 1.1f, Ease.QuadInOut);
        else if (allocation == PlayerLeagueAllocation.DOWN)
            StartRoutine(nameof(CarryPlinthsOut), CarryPlinthsOut());
    }

    IEnumerator CarryPlinthsOut()
    {
        SceneObject[] porters = [Porter(-0.9f), Porter((PlinthCount - 1) * Spacing + 0.9f)];
        yield return new WaitSeconds(0.8f);
        yield return firstPlinth.TweenLocalPosition(plinthsPosition + new Vector3(0, 0.22f, 0), 0.3f, Ease.QuadOut);
        yield return firstPlinth.TweenLocalPosition(plinthsPosition + new Vector3(-13, 0.22f, 0), 3.2f, Ease.QuadIn);
        Array.ForEach(porters, static porter => porter.Destroy());
        yield return StartRoutine(nameof(ComfortPlayer), ComfortPlayer());

        SceneObject Porter(float x)
        {
            var porter = new SceneObject("porter", firstPlinth) { LocalPosition = new(x, 0, 0), LocalAngles = new(0, -90, 0), LocalScale = new(0.9f) };
            porter.Add<ModelView>(static one => one.ModelName = "person_worker");
            return porter;
        }
    }

    /// <summary>Lets Grace comfort the player's character after a demotion.</summary>
    IEnumerator ComfortPlayer()
    {
        playerCharacter = new SceneObject("player", people) { LocalPosition = playerPosition, LocalAngles = new(0, -20, 0), LocalScale = new(0.8f) };
        var player = playerCharacter.Add<ModelView>(static one =>
            (one.ModelName, one.State) = ($"player_character{DataContainers.Get<RuntimePlayerInfoScriptable>().Data.avatarIndex}", "sad"));
        playerCharacter.TweenScale(new(0.8f), 0.3f, Ease.BackOut);
        graceObject.TweenRotation(Maths.FromAngles(new(0, 72, 0)), ComfortSeconds, Ease.QuadInOut);
        yield return graceObject.TweenLocalPosition(playerPosition + new Vector3(-0.9f, 0, 0), ComfortSeconds, Ease.QuadInOut);
        graceModel.State = "act_deal";
        for (var pat = 0; pat < 3; pat++)
        {
            yield return graceObject.TweenRotation(Maths.FromAngles(new(7, 72, 0)), PatSeconds, Ease.QuadIn);
            HelperCore.TriggerAudio("league_sit");
            yield return graceObject.TweenRotation(Maths.FromAngles(new(0, 72, 0)), PatSeconds, Ease.QuadOut);
        }
        player.State = "happy";
    }

    /// <summary>Resets the hall after the week's result has been shown.</summary>
    public void Reset()
    {
        StopRoutine(nameof(CarryPlinthsOut));
        StopRoutine(nameof(ComfortPlayer));
        playerCharacter.OrNull()?.Destroy();
        playerCharacter = null;
        World.Tweens.Kill(graceObject);
        (graceObject.LocalPosition, graceObject.LocalAngles) = (gracePosition, new(0, 24, 0));
        World.Tweens.Kill(firstPlinth);
        firstPlinth.LocalPosition = plinthsPosition;
        graceModel.State = "neutral";
        LightPlinths(false);
        ShowAllGuests();
    }
}
