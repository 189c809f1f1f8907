namespace Vantor;

/// <summary>Animates a statue square: a sculptor works there while it is empty,
/// people admire the statue, and it glows when its net worth can be collected.</summary>
public sealed class StatueSquareAnimator : Component
{
    const float GlowSeconds = 2.4f, GlowStrength = 0.3f, PlinthHeight = 1.5f, SecondsOfFlight = 1.3f;

    static readonly (string Model, Vector3 Position, float Angle)[] places =
    [
        ("person_sitting", new(0.45f, 0.24f, 4), 180), ("person_sitting", new(-0.4f, 0.24f, -4), 0),
        ("person_standing", new(3.3f, 0.22f, 1.7f), 243), ("person_child", new(2.6f, 0.22f, 2.5f), 226), ("person_lady", new(-3.2f, 0.22f, 1.9f), 120),
    ];

    public SquareStatueBuildingView square = null!;

    readonly List<ModelView> admirers = [];
    ModelView? plinth, pigeon;
    (bool IsEmpty, bool IsWorking, bool IsReady) shown;
    ParticleEffect? gleam;

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            Show();
        if (shown.IsReady && square.squareStatueModel.OrNull() is { } statue)
            statue.statueVisual.Highlight = (MathF.Sin((float)World.Time.Now * MathF.Tau / GlowSeconds) + 1) / 2 * GlowStrength;
    }

    void Show()
    {
        var isIntact = square.GetBuildingStatus() == BuildingStatus.NORMAL;
        var (isEmpty, isReady) = (isIntact && square.IsBare, isIntact && square.CanCollect());
        var newState = (isEmpty, isIntact && !isEmpty && !isReady, isReady);
        if (newState == shown)
            return;
        if (shown.IsReady && square.squareStatueModel.OrNull() is { } previousStatue)
            previousStatue.statueVisual.Highlight = 0;
        shown = newState;
        ShowSculptor(isEmpty);
        if (shown.IsWorking && admirers.Count == 0)
            for (var index = 0; index < places.Length; index++)
                admirers.Add(PeopleAnimations.AddPerson(Object, places[index].Model, places[index].Position, places[index].Angle, index + 1));
        admirers.ForEach(admirer => admirer.Object.SetActive(shown.IsWorking));
        if (isReady)
            gleam ??= new SceneObject("gleam", Object) { LocalPosition = new(0, 3.6f, 0) }.Add<ParticleEffect>(static effect =>
                effect.Style = ParticleStyle.Sparkles with
                {
                    Burst = 0,
                    Rate = 5,
                    MaxCount = 12,
                    Area = new(2.4f, 3, 2.4f),
                    Speed = new(0, 0.5f, 0),
                    Size = new(0, 1.3f, 0),
                });
        gleam?.Object.SetActive(isReady);
    }

    void ShowSculptor(bool isVisible)
    {
        if (isVisible && plinth is null)
        {
            plinth = new SceneObject("plinth", Object) { LocalPosition = new(0, 0.23f, 0) }.Add<ModelView>(static view => view.ModelName = "pedestal_bronze");
            PeopleAnimations.AddPerson(plinth.Object, "sculptor", new(0.3f, PlinthHeight, 0.75f), 0);
        }
        plinth?.Object.SetActive(isVisible);
    }

    /// <summary>Lets a pigeon land on the statue's head.</summary>
    public void LandPigeon()
    {
        if (square.squareStatueModel.OrNull() is not { } statue)
            return;
        RemovePigeon();
        pigeon = new SceneObject("pigeon", Object) { LocalScale = new(1.4f), LocalAngles = new(0, -40, 0) }
            .Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("pigeon", true));
        var headPosition = new Vector3(0, 0.2f + statue.TopHeight, 0);
        pigeon.Object.LocalPosition = headPosition + new Vector3(-9, 7, 5);
        pigeon.Object.TweenLocalPosition(headPosition, SecondsOfFlight, Ease.QuadOut, delay: 0.5f);
    }

    public void RemovePigeon()
    {
        pigeon.OrNull()?.Object.Destroy();
        pigeon = null;
    }
}
