namespace Vantor.League;

/// <summary>
/// The league's scene: a row of halls, one for each division. The current hall has guests on benches, five plinths for items, and Grace as the judge.
/// </summary>
public sealed class LeagueHall : Component
{
    public const int Plinths = 5;

    /// <summary>Distance between two plinths, in metres.</summary>
    public const float Spacing = 1.32f;

    /// <summary>Height of an item's centre above the floor, in metres.</summary>
    public const float FindHeight = 1;

    const int Guests = 14;
    const float Distance = 20, WalkSeconds = 0.9f, SitSeconds = 0.22f, ComfortSeconds = 0.9f, PatSeconds = 0.16f, DarkShare = 0.4f, BendSeconds = 0.35f, OpenAngle = 112;

    static readonly Vector3 eyePlace = new(0, 2.7f, 9.8f), view = new(0, 0.95f, 0), gracePlace = new(-3.95f, 0, 0.1f), doorPlace = new(4.55f, 0, -4.3f), prizesPlace = new(6.1f, 0, -2.6f);

    static readonly Vector3 besideTable = new(4.65f, 1.2f, -5.5f);

    static readonly Vector3 loserPlace = new(-1.7f, 0, 0.9f);

    static readonly Vector3 startPlace = new(-(Plinths - 1) * Spacing / 2, 0, 0.6f);

    readonly Dictionary<int, SceneObject> halls = [];
    readonly List<LeaguePlinth> plinths = [];
    Air air = null!;
    SceneObject company = null!, hostess = null!;
    ModelView grace = null!, guests = null!, door = null!;
    SceneObject cord = null!;

    /// <summary>The player's character, who is shown after a demotion; otherwise null.</summary>
    SceneObject? loser;
    int current;

    public VirtualCamera eye { get; private set; } = null!;

    /// <summary>The position of the first plinth.</summary>
    public SceneObject start { get; private set; } = null!;

    public static LeagueHall Build(SceneObject home) => home.Add<LeagueHall>(hall =>
    {
        hall.air = home.Get<Air>()!;
        hall.eye = WideCamera.Build(home, eyePlace, view, width: 10, fieldOfView: 34);
        hall.company = new SceneObject("company", home);
        hall.start = new SceneObject("plinths", hall.company) { LocalPosition = startPlace };
        for (var index = 0; index < Plinths; index++)
            hall.plinths.Add(LeaguePlinth.Build(new SceneObject($"plinth {index + 1}", hall.start) { LocalPosition = new(index * Spacing, 0, 0) }));
        hall.guests = hall.company.Stand("league_guests");
        hall.door = hall.company.Stand("league_door", doorPlace);
        hall.cord = hall.company.Stand("league_cord", doorPlace + new Vector3(0, 0, 0.7f)).Object;
        hall.company.Stand("league_prizes", prizesPlace);
        hall.hostess = new SceneObject("grace", hall.company) { LocalPosition = gracePlace, LocalAngles = new(0, 24, 0), LocalScale = new(0.84f) };
        hall.grace = hall.hostess.Add<ModelView>(static one => one.ModelName = "character_grace");
        var lens = new SceneObject("lens", hall.hostess) { LocalPosition = new(0.52f, 1.02f, 0.34f) };
        lens.Add<ModelView>(static one => one.ModelName = "league_lens");
        hall.Sit(Guests);
    });

    /// <summary>Moves the camera to the hall of a division.</summary>
    /// <param name="isOpen">False hangs a cord in front of the hall, because the player can't enter it.</param>
    public void GoTo(int order, bool isOpen)
    {
        var walks = current != 0 && current != order;
        if (!halls.ContainsKey(order))
        {
            halls[order] = new SceneObject($"hall {order}", Object) { LocalPosition = new(order * Distance, 0, 0) };
            halls[order].Add<ModelView>(one => one.ModelName = $"league_hall_{order}");
        }
        var from = current;
        current = order;
        company.LocalPosition = new(order * Distance, 0, 0);
        cord.SetActive(!isOpen);
        door.GetPart("leaf")!.LocalAngles = new(0, isOpen ? OpenAngle : 0, 0);
        air.Lighting = LeagueLights.For(order);
        var place = eyePlace + new Vector3(order * Distance, 0, 0);
        World.Tweens.Kill(eye.Object);
        if (walks)
            // starts the camera 5 metres away, so that it never passes more than one hall
            eye.Object.LocalPosition = place + new Vector3(Math.Sign(from - order) * 5, 0, 0);
        else
            eye.Object.LocalPosition = place;
        eye.Object.TweenLocalPosition(place, WalkSeconds, Ease.QuadOut);
        foreach (var (number, hall) in halls)
            hall.SetActive(number == order);
    }

    /// <summary>Moves the camera so that all plinths are visible beside a table on the right half of the screen. False moves it back.</summary>
    public void LookPast(bool hasTable)
    {
        eye.Shift = hasTable ? besideTable : Vector3.Zero;
        hostess.SetActive(!hasTable);
    }

    // --- benches

    void Sit(int count)
    {
        for (var number = 1; number <= Guests; number++)
            Guest(number).LocalScale = number <= count ? Vector3.One : new(0.001f);
    }

    SceneObject Guest(int number) => guests.GetPart($"guest{number}")!;

    /// <summary>Lets the guests sit down one after another.</summary>
    public IEnumerator FillBenches()
    {
        Sit(0);
        for (var number = 1; number <= Guests; number++)
        {
            Guest(number).TweenScale(Vector3.One, SitSeconds, Ease.BackOut);
            HelperCore.TriggerAudio("league_sit");
            yield return new WaitSeconds(SitSeconds);
        }
    }

    public void SeatAll() => Sit(Guests);

    // --- plinths

    /// <summary>Dims the hall and lights all plinths. False restores the normal light.</summary>
    public void Shine(bool isOn)
    {
        var light = LeagueLights.For(current);
        air.Lighting = isOn ? light with { SunStrength = light.SunStrength * DarkShare, SkyStrength = light.SkyStrength * DarkShare } : light;
        plinths.ForEach(plinth => plinth.Light(isOn));
    }

    public void ShowFinds(IEnumerable<SlotLeagueData> slots, Func<RuntimeItemData, bool> hasBonus, bool isAnimated)
    {
        for (var number = 1; number <= Plinths; number++)
        {
            var item = slots.FirstOrDefault(slot => slot.slotNumber == number)?.item;
            if (plinths[number - 1].Put(item, item is not null && hasBonus(item), isAnimated) && isAnimated)
                Bend(number);
        }
    }

    /// <summary>Lets Grace walk up to a plinth and look at its new item.</summary>
    void Bend(int slotNumber)
    {
        World.Tweens.Kill(hostess);
        var near = gracePlace + new Vector3(0.5f + 0.12f * slotNumber, 0, 0.2f);
        hostess.TweenLocalPosition(near, BendSeconds, Ease.QuadOut).OnEnd = () => hostess.TweenLocalPosition(gracePlace, BendSeconds, Ease.QuadInOut, delay: 0.5f);
        Feel("surprised", 1.2f);
    }

    /// <summary>Lets Grace shake her head, because an item of the same type is already on a plinth.</summary>
    public void ShakeHead()
    {
        StartRoutine(nameof(Shake), Shake());

        IEnumerator Shake()
        {
            grace.State = "sad";
            for (var turn = 0; turn < 3; turn++)
            {
                yield return hostess.TweenRotation(Maths.FromAngles(new(0, 4, 0)), 0.12f, Ease.QuadInOut);
                yield return hostess.TweenRotation(Maths.FromAngles(new(0, 44, 0)), 0.12f, Ease.QuadInOut);
            }
            yield return hostess.TweenRotation(Maths.FromAngles(new(0, 24, 0)), 0.12f, Ease.QuadInOut);
            grace.State = "neutral";
        }
    }

    void Feel(string mood, float seconds)
    {
        StartRoutine(nameof(Feel), Show());

        IEnumerator Show()
        {
            grace.State = mood;
            yield return new WaitSeconds(seconds);
            grace.State = "neutral";
        }
    }

    // --- end of the week

    /// <summary>Animates the week's result. After a promotion, the door to the next hall opens. After a demotion, the plinths are carried out.</summary>
    public void ShowEnd(PlayerLeagueAllocation allocation)
    {
        var leaf = door.GetPart("leaf")!;
        World.Tweens.Kill(leaf);
        leaf.LocalAngles = default;
        cord.SetActive(false);
        grace.State = allocation switch { PlayerLeagueAllocation.UP => "king_of_the_auction", PlayerLeagueAllocation.DOWN => "sad", _ => "happy" };
        if (allocation == PlayerLeagueAllocation.UP)
            leaf.TweenRotation(Maths.FromAngles(new(0, OpenAngle, 0)), 1.1f, Ease.QuadInOut);
        else if (allocation == PlayerLeagueAllocation.DOWN)
            StartRoutine(nameof(CarryOut), CarryOut());
    }

    IEnumerator CarryOut()
    {
        SceneObject[] porters = [Porter(-0.9f), Porter((Plinths - 1) * Spacing + 0.9f)];
        yield return new WaitSeconds(0.8f);
        yield return start.TweenLocalPosition(startPlace + new Vector3(0, 0.22f, 0), 0.3f, Ease.QuadOut);
        yield return start.TweenLocalPosition(startPlace + new Vector3(-13, 0.22f, 0), 3.2f, Ease.QuadIn);
        Array.ForEach(porters, static porter => porter.Destroy());
        yield return StartRoutine(nameof(Comfort), Comfort());

        SceneObject Porter(float x)
        {
            var porter = new SceneObject("porter", start) { LocalPosition = new(x, 0, 0), LocalAngles = new(0, -90, 0), LocalScale = new(0.9f) };
            porter.Add<ModelView>(static one => one.ModelName = "person_worker");
            return porter;
        }
    }

    /// <summary>Lets Grace comfort the player's character after a demotion.</summary>
    IEnumerator Comfort()
    {
        loser = new SceneObject("player", company) { LocalPosition = loserPlace, LocalAngles = new(0, -20, 0), LocalScale = new(0.8f) };
        var player = loser.Add<ModelView>(static one => (one.ModelName, one.State) = ($"player_character{Containers.Get<RuntimePlayerInfoScriptable>().Data.avatarIndex}", "sad"));
        loser.TweenScale(new(0.8f), 0.3f, Ease.BackOut);
        hostess.TweenRotation(Maths.FromAngles(new(0, 72, 0)), ComfortSeconds, Ease.QuadInOut);
        yield return hostess.TweenLocalPosition(loserPlace + new Vector3(-0.9f, 0, 0), ComfortSeconds, Ease.QuadInOut);
        grace.State = "act_deal";
        for (var pat = 0; pat < 3; pat++)
        {
            yield return hostess.TweenRotation(Maths.FromAngles(new(7, 72, 0)), PatSeconds, Ease.QuadIn);
            HelperCore.TriggerAudio("league_sit");
            yield return hostess.TweenRotation(Maths.FromAngles(new(0, 72, 0)), PatSeconds, Ease.QuadOut);
        }
        player.State = "happy";
    }

    /// <summary>Resets the hall after the week's result has been shown.</summary>
    public void Rest()
    {
        StopRoutine(nameof(CarryOut));
        StopRoutine(nameof(Comfort));
        loser.OrNone()?.Destroy();
        loser = null;
        World.Tweens.Kill(hostess);
        (hostess.LocalPosition, hostess.LocalAngles) = (gracePlace, new(0, 24, 0));
        World.Tweens.Kill(start);
        start.LocalPosition = startPlace;
        grace.State = "neutral";
        Shine(false);
        SeatAll();
    }
}
