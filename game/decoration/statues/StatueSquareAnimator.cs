namespace Vantor;

/// <summary>Animates a statue square: a sculptor works there while it is empty,
/// people admire the statue, and it glows when its net worth can be collected.</summary>
public sealed class StatueSquareAnimator : Component
{
    const float PedestalHeight = 1.5f, PigeonFlightSeconds = 1.3f;

    /// <summary>A statue whose net worth can be collected glows again and again, once in this number of seconds.</summary>
    const float GlowSeconds = 2.4f;
    const float MaxGlowStrength = 0.3f;

    // the straight ways between the places and the entrances lead between the flower beds, the benches and the lamps
    static readonly StatueAdmirerPlace[] admirerPlaces =
    [
        new("person_standing", new(3.3f, 0.22f, 1.7f), 243, Entrance: new(0, 0.22f, 10.5f)),
        new("person_sitting", new(0.45f, 0.24f, 4), 180, Entrance: new(-14, 0.22f, -1.4f)),
        new("person_sitting", new(-0.4f, 0.24f, -4), 0, Entrance: new(-11, 0.22f, 0.8f)),
        new("person_child", new(2.6f, 0.22f, 2.5f), 226, Entrance: new(1.5f, 0.22f, 11)),
        new("person_lady", new(-3.2f, 0.22f, 1.9f), 120, Entrance: new(-11, 0.22f, 3.4f)),
    ];

    public SquareStatueBuildingView buildingView = null!;

    /// <summary>The people around the statue. Those who are leaving don't belong to them any more.</summary>
    readonly List<StatueAdmirer> admirers = [];
    ModelView? pigeon;

    /// <summary>True until the state is shown for the first time. Until then, people appear at their places at once.</summary>
    bool isNew = true;

    /// <summary>The empty pedestal with the sculptor who works on it; null until it is first needed.</summary>
    ModelView? pedestalWithSculptor;

    /// <summary>The sculptor on the pedestal; null until he is first needed.</summary>
    SceneObject? sculptor;

    /// <summary>What the animations show now. A square is also empty while the player only previews the removal of its statue.</summary>
    (bool IsEmpty, bool HasAdmirers, bool CanCollect) shownState;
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

    /// <summary>Shows a sculptor on an empty square, sparkles if net worth can be collected, and admirers otherwise.
    /// A damaged square has none of them.</summary>
    public void UpdateState()
    {
        var isIntact = buildingView.GetBuildingStatus() == BuildingStatus.NORMAL;
        var isEmpty = isIntact && buildingView.IsEmpty;
        var canCollect = isIntact && buildingView.CanCollect();
        var hasAdmirers = isIntact && !isEmpty && !canCollect;
        var newState = (isEmpty, hasAdmirers, canCollect);
        if (newState == shownState)
            return;

        // the statue has glowed until now
        if (shownState.CanCollect)
            SetStatueGlow(strength: 0);

        shownState = newState;
        SetSculptorVisible(isEmpty);
        SetAdmirersVisible(hasAdmirers);
        SetSparklesVisible(canCollect);
        isNew = false;
    }

    /// <summary>Shows or hides an empty pedestal, and the sculptor who works on it.</summary>
    void SetSculptorVisible(bool isVisible)
    {
        if (isVisible && pedestalWithSculptor is null)
            AddPedestalWithSculptor();
        ReturnSculptor();
        pedestalWithSculptor?.Object.SetActive(isVisible);
    }

    void AddPedestalWithSculptor()
    {
        var pedestal = new SceneObject("pedestal", Object) { LocalPosition = new(0, 0.23f, 0) };
        pedestalWithSculptor = pedestal.Add<ModelView>(static view => view.ModelName = "pedestal_bronze");
        sculptor = CheeringPeopleAnimations.AddPerson(pedestal, "sculptor", new(0.3f, PedestalHeight, 0.75f), facingDegrees: 0).Object;
    }

    /// <summary>Lets the sculptor jump off the empty pedestal and walk away, before a cloth falls over it.</summary>
    public void LetSculptorLeave()
    {
        if (!shownState.IsEmpty || sculptor is null)
            return;

        sculptor.SetActive(false);
        StatueAdmirer.AddLeavingSculptor(Object, new(0.3f, PedestalHeight + 0.23f, 0.9f));
    }

    /// <summary>Shows the sculptor on the pedestal again, if the pedestal is visible.</summary>
    public void ReturnSculptor() => sculptor?.SetActive(true);

    void SetAdmirersVisible(bool areVisible)
    {
        if (areVisible && admirers.Count == 0)
            AddAdmirers();
        else if (!areVisible)
        {
            admirers.ForEach(static admirer => admirer.Leave());
            admirers.Clear();
        }
    }

    void AddAdmirers()
    {
        for (var index = 0; index < admirerPlaces.Length; index++)
            admirers.Add(StatueAdmirer.AddTo(Object, admirerPlaces[index], skinIndex: index + 1, isAlreadyThere: isNew));
    }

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

        RemovePigeon();
        var wayToPerch = new Vector3(9, -7, -5);
        var perchPosition = Vector3.Transform(perch.Translation, Object.WorldToLocal);
        var pigeonObject = new SceneObject("pigeon", Object)
        {
            LocalPosition = perchPosition - wayToPerch,
            LocalRotation = Maths.DirectionToRotation(wayToPerch with { Y = 0 }),
            LocalScale = new(1.4f),
        };
        var landingPigeon = pigeonObject.Add<ModelView>(static view =>
        {
            view.ModelName = "pigeon";
            view.ModelStateName = "flying";
            view.MovesConstantly = true;
        });
        pigeonObject.TweenLocalPosition(perchPosition, PigeonFlightSeconds, Ease.QuadOut).OnEnd = () => landingPigeon.ModelStateName = "";
        pigeon = landingPigeon;
    }

    public void RemovePigeon()
    {
        pigeon.NullIfDestroyed()?.Object.Destroy();
        pigeon = null;
    }
}
