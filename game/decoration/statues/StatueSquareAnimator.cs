namespace Vantor;

/// <summary>Animates a statue square: a sculptor works there while it is empty,
/// people look at the statue, and it glows when its net worth can be collected.</summary>
public sealed class StatueSquareAnimator : Component
{
    const float PigeonFlightSeconds = 1.3f, SecondsPerWingBeat = 0.14f;

    /// <summary>Where a pigeon comes from and where it flies to, as seen from the top of the statue.</summary>
    static readonly Vector3 pigeonOrigin = new(-8, 6, 6), pigeonDestination = new(-9, 7, -4);

    /// <summary>The name of the routine that moves the pigeon. A new flight ends the previous one.</summary>
    const string FlightRoutine = "flight";

    /// <summary>A statue whose net worth can be collected glows again and again, once in this number of seconds.</summary>
    const float GlowSeconds = 2.4f;
    const float MaxGlowStrength = 0.3f;

    /// <summary>The places of the people who look at the statue, and the directions in which they look. A cloth that covers the statue doesn't touch
    /// them.</summary>
    static readonly (string Model, Vector3 Position, float Angle)[] admirerPlaces =
    [
        ("person_sitting", new(0.45f, 0.24f, 4), 180),
        ("person_sitting", new(-0.4f, 0.24f, -4), 0),
        ("person_standing", new(3.85f, 0.22f, 1.4f), 250),
        ("person_child", new(3.7f, 0.22f, -1.1f), 287),
        ("person_lady", new(-3.8f, 0.22f, 1.4f), 110),
    ];

    /// <summary>The confetti over a new statue. It bursts from one point, and rises so little that it stays in the picture.</summary>
    static readonly ParticleStyle unveilingConfetti = ParticleStyle.Confetti with
    {
        StartArea = new(0.3f),
        Speed = new(0, 1.5f, 0),
        SpeedSpread = new(4.5f, 3, 4.5f),
        Gravity = 3.5f,
        SizeOverTime = new(1.2f, 2.2f, 0),
    };

    public SquareStatueBuildingView buildingView = null!;

    readonly List<ModelView> admirers = [];
    ModelView? pigeon;

    /// <summary>The pedestal of an empty square; null until it is first needed.</summary>
    SceneObject? emptyPedestal;

    /// <summary>Null until the square is intact for the first time.</summary>
    StatueSculptor? sculptor;

    /// <summary>True while a cloth covers the pedestal, so that the sculptor can't work there.</summary>
    bool isCovered;

    /// <summary>What the animations show now. A square is also empty while the player only previews the removal of its statue.</summary>
    (bool IsIntact, bool IsEmpty, bool CanCollect) shownState;
    ParticleEffect? sparkles;

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            UpdateState();
        if (shownState.CanCollect)
            SetStatueGlow(CalculateGlowStrength());
    }

    /// <summary>Returns a value that rises and falls between 0 and <see cref="MaxGlowStrength"/>.</summary>
    float CalculateGlowStrength()
    {
        var progress = (float)(World.Time.ScaledSeconds / GlowSeconds % 1);
        return (MathF.Sin(progress * MathF.Tau) + 1) / 2 * MaxGlowStrength;
    }

    void SetStatueGlow(float strength)
    {
        var statue = buildingView.squareStatueModel.NullIfDestroyed();
        if (statue is not null)
            statue.statueVisual.HighlightStrength = strength;
    }

    /// <summary>Shows people on an intact square, an empty pedestal if there is no statue, and sparkles if net worth can be collected.</summary>
    public void UpdateState()
    {
        var isIntact = buildingView.GetBuildingStatus() == BuildingStatus.NORMAL;
        var isEmpty = isIntact && buildingView.IsEmpty;
        var canCollect = isIntact && buildingView.CanCollect();
        var newState = (isIntact, isEmpty, canCollect);
        if (newState == shownState)
            return;

        // the statue has glowed until now
        if (shownState.CanCollect)
            SetStatueGlow(strength: 0);

        shownState = newState;
        SetEmptyPedestalVisible(isEmpty);
        SetPeopleVisible(isIntact);
        UpdateSculptor();
        SetSparklesVisible(canCollect);
    }

    void SetEmptyPedestalVisible(bool isVisible)
    {
        if (isVisible && emptyPedestal is null)
        {
            emptyPedestal = new SceneObject("pedestal", Object) { LocalPosition = new(0, 0.23f, 0) };
            emptyPedestal.Add<ModelView>(static view => view.ModelName = "pedestal_bronze");
        }

        emptyPedestal?.SetActive(isVisible);
    }

    void SetPeopleVisible(bool areVisible)
    {
        if (areVisible && sculptor is null)
        {
            sculptor = StatueSculptor.AddTo(Object, isWorking: shownState.IsEmpty);
            for (var index = 0; index < admirerPlaces.Length; index++)
            {
                var (model, position, angle) = admirerPlaces[index];
                admirers.Add(CheeringPeopleAnimations.AddPerson(Object, model, position, angle, skinIndex: index + 1));
            }
        }

        sculptor?.Object.SetActive(areVisible);
        admirers.ForEach(admirer => admirer.Object.SetActive(areVisible));
    }

    /// <summary>Called when a cloth begins to cover the pedestal, and when it is gone again. Meanwhile, the sculptor steps back.</summary>
    public void SetCovered(bool isCovered)
    {
        this.isCovered = isCovered;
        if (isCovered)
            ScarePigeon();
        UpdateSculptor();
    }

    void UpdateSculptor() => sculptor.NullIfDestroyed()?.SetWorking(shownState.IsEmpty && !isCovered);

    /// <summary>Lets confetti fly over a new statue, and people jump for joy. Does nothing if the square is empty.</summary>
    public void CelebrateStatue(float statueHeight)
    {
        if (buildingView.IsEmpty)
            return;

        const float heightAboveStatue = 0.5f;
        StatueModelComponent.PlayBurst(Object, unveilingConfetti, position: new(0, statueHeight + heightAboveStatue, 0));
        MakeAdmirersCheer();
    }

    /// <summary>Lets those people jump for joy who don't sit.</summary>
    public void MakeAdmirersCheer() =>
        CheeringPeopleAnimations.MakePeopleCheer(admirers.FindAll(static admirer => admirer.ModelName != "person_sitting"), jumpCount: 4);

    void SetSparklesVisible(bool areVisible)
    {
        if (areVisible)
            sparkles ??= AddSparkles();
        sparkles?.Object.SetActive(areVisible);
    }

    ParticleEffect AddSparkles()
    {
        var sparklesObject = new SceneObject("gleam", Object) { LocalPosition = new(0, 3.6f, 0) };
        return sparklesObject.Add<ParticleEffect>(static effect => effect.Style = ParticleStyle.Sparkles with
        {
            ParticlesAtStart = 0,
            ParticlesPerSecond = 5,
            MaxParticleCount = 12,
            StartArea = new(2.4f, 3, 2.4f),
            Speed = new(0, 0.5f, 0),
            SizeOverTime = new(0, 1.3f, 0),
        });
    }

    /// <summary>Lets a pigeon land on the statue. The statue's model says where.</summary>
    public void LandPigeon()
    {
        if (buildingView.squareStatueModel.NullIfDestroyed()?.statueVisual.FindPoint("perch") is not { } perch)
            return;

        ScarePigeon();
        var perchPosition = Vector3.Transform(perch.Translation, Object.WorldToLocal);
        var pigeonObject = new SceneObject("pigeon", Object) { LocalPosition = perchPosition + pigeonOrigin, LocalScale = new(0.9f) };
        pigeon = pigeonObject.Add<ModelView>(static view =>
        {
            view.ModelName = "pigeon";
            view.MovesConstantly = true;
        });
        pigeon.StartRoutine(FlightRoutine, Fly(pigeon, perchPosition, pigeonOrigin, isLanding: true));
    }

    /// <summary>Lets the pigeon fly away, if there is one.</summary>
    public void ScarePigeon()
    {
        var leavingPigeon = pigeon.NullIfDestroyed();
        pigeon = null;
        leavingPigeon?.StartRoutine(FlightRoutine, FlyAway(leavingPigeon));
    }

    static IEnumerator FlyAway(ModelView pigeon)
    {
        yield return pigeon.StartRoutine(Fly(pigeon, pigeon.Object.LocalPosition, pigeonDestination, isLanding: false));
        pigeon.Object.Destroy();
    }

    /// <summary>Lets a pigeon fly between its perch and a distant point. The way is steep near the perch, so that it avoids the statue.</summary>
    /// <param name="wayFromPerch">The way from the perch to the distant point, also if the pigeon flies in the opposite direction.</param>
    static IEnumerator Fly(ModelView pigeon, Vector3 perchPosition, Vector3 wayFromPerch, bool isLanding)
    {
        var direction = isLanding ? -wayFromPerch : wayFromPerch;
        pigeon.Object.LocalRotation = Maths.DirectionToRotation(direction with { Y = 0 });
        for (var elapsedSeconds = 0f; elapsedSeconds < PigeonFlightSeconds; elapsedSeconds += pigeon.World.Time.DeltaSeconds)
        {
            var progress = elapsedSeconds / PigeonFlightSeconds;

            // near the perch, the pigeon moves more upwards or downwards than sideways
            var verticalFraction = isLanding ? 1 - progress : progress;
            var sidewaysFraction = verticalFraction * verticalFraction;
            pigeon.Object.LocalPosition = perchPosition + wayFromPerch * new Vector3(sidewaysFraction, verticalFraction, sidewaysFraction);

            var areWingsUp = elapsedSeconds % SecondsPerWingBeat < SecondsPerWingBeat / 2;
            pigeon.ModelStateName = areWingsUp ? "flying" : "act_wings_down";
            yield return null;
        }

        pigeon.Object.LocalPosition = isLanding ? perchPosition : perchPosition + wayFromPerch;
        pigeon.ModelStateName = "";
    }
}
