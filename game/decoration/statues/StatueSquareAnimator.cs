namespace Vantor;

/// <summary>Animates a statue square: a sculptor works there while it is empty,
/// people admire the statue, and it glows when its net worth can be collected.</summary>
public sealed class StatueSquareAnimator : Component
{
    const float GlowSeconds = 2.4f, GlowStrength = 0.3f, PedestalHeight = 1.5f, PigeonFlightSeconds = 1.3f;

    static readonly (string Model, Vector3 Position, float Angle)[] admirerPlaces =
    [
        ("person_sitting", new(0.45f, 0.24f, 4), 180), ("person_sitting", new(-0.4f, 0.24f, -4), 0),
        ("person_standing", new(3.3f, 0.22f, 1.7f), 243), ("person_child", new(2.6f, 0.22f, 2.5f), 226), ("person_lady", new(-3.2f, 0.22f, 1.9f), 120),
    ];

    public SquareStatueBuildingView buildingView = null!;

    readonly List<ModelView> admirers = [];
    ModelView? pedestal, pigeon;
    (bool IsEmpty, bool IsWorking, bool IsReady) shownState;
    ParticleEffect? sparkles;

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            UpdateState();
        if (shownState.IsReady && buildingView.squareStatueModel.NullIfDestroyed() is { } statue)
            statue.statueVisual.HighlightStrength = (MathF.Sin((float)(World.Time.ScaledSeconds / GlowSeconds % 1) * MathF.Tau) + 1) / 2 * GlowStrength;
    }

    void UpdateState()
    {
        var isIntact = buildingView.GetBuildingStatus() == BuildingStatus.NORMAL;
        var isEmpty = isIntact && buildingView.IsEmpty;
        var isReady = isIntact && buildingView.CanCollect();
        var newState = (isEmpty, isIntact && !isEmpty && !isReady, isReady);
        if (newState == shownState)
            return;

        if (shownState.IsReady && buildingView.squareStatueModel.NullIfDestroyed() is { } previousStatue)
            previousStatue.statueVisual.HighlightStrength = 0;
        shownState = newState;
        SetSculptorVisible(isEmpty);
        if (shownState.IsWorking && admirers.Count == 0)
            for (var index = 0; index < admirerPlaces.Length; index++)
                admirers.Add(CheeringPeopleAnimations.AddPerson(Object, admirerPlaces[index].Model,
                    admirerPlaces[index].Position, admirerPlaces[index].Angle, index + 1));
        admirers.ForEach(admirer => admirer.Object.SetActive(shownState.IsWorking));
        if (isReady)
            sparkles ??= new SceneObject("gleam", Object) { LocalPosition = new(0, 3.6f, 0) }.Add<ParticleEffect>(static effect =>
                effect.Style = ParticleStyle.Sparkles with
                {
                    ParticlesAtStart = 0,
                    ParticlesPerSecond = 5,
                    MaxParticleCount = 12,
                    StartArea = new(2.4f, 3, 2.4f),
                    Speed = new(0, 0.5f, 0),
                    SizeOverTime = new(0, 1.3f, 0),
                });
        sparkles?.Object.SetActive(isReady);
    }

    void SetSculptorVisible(bool isVisible)
    {
        if (isVisible && pedestal is null)
        {
            pedestal = new SceneObject("plinth", Object) { LocalPosition = new(0, 0.23f, 0) }.Add<ModelView>(static view => view.ModelName = "pedestal_bronze");
            CheeringPeopleAnimations.AddPerson(pedestal.Object, "sculptor", new(0.3f, PedestalHeight, 0.75f), 0);
        }

        pedestal?.Object.SetActive(isVisible);
    }

    /// <summary>Lets a pigeon land on the statue's head.</summary>
    public void LandPigeon()
    {
        if (buildingView.squareStatueModel.NullIfDestroyed() is not { } statue)
            return;

        RemovePigeon();
        pigeon = new SceneObject("pigeon", Object) { LocalScale = new(1.4f), LocalEulerAngles = new(0, -40, 0) }
            .Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("pigeon", true));
        var headPosition = new Vector3(0, 0.2f + statue.TopHeight, 0);
        pigeon.Object.LocalPosition = headPosition + new Vector3(-9, 7, 5);
        pigeon.Object.TweenLocalPosition(headPosition, PigeonFlightSeconds, Ease.QuadOut, delay: 0.5f);
    }

    public void RemovePigeon()
    {
        pigeon.NullIfDestroyed()?.Object.Destroy();
        pigeon = null;
    }
}
