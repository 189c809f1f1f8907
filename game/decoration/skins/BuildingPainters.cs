namespace Vantor;

/// <summary>The painters and their van, who stand beside a building while the player chooses its skins.</summary>
public sealed class BuildingPainters : Component
{
    const float ArrivalSeconds = 1.1f, DepartureSeconds = 2.8f, WalkSpeed = 2.4f, RunSpeed = 4.5f;

    /// <summary>The distances from the building at which the van appears and disappears. Until there, the road is straight.</summary>
    const float ArrivalDistance = 26, DepartureDistance = 44;

    /// <summary>The distance between the building's centre and the road on which the van drives.</summary>
    const float DistanceToRoad = 9.1f;

    /// <summary>The distance between the building's centre and the painters on the pavement.</summary>
    const float DistanceToPavement = 7.4f;

    /// <summary>The name of the routine that moves a painter's brush.</summary>
    const string PaintingRoutine = "painting";

    readonly List<ModelView> painters = [];

    /// <summary>The painters who have reached their places. Those who still walk can't jump.</summary>
    readonly List<ModelView> workingPainters = [];
    SceneObject van = null!;

    /// <summary>Where the van parks and where the painters stand. Positive numbers are to the right of the building's centre, as seen from the road.</summary>
    float vanX, paintersX;

    /// <summary>Lets the painters drive to a building: on the road west of the player's house, or on the one south of the gallery.</summary>
    public static BuildingPainters SendToBuilding(BuildingView building)
    {
        // in both places, the camera sees the van and the painters, and nothing else stands there
        var isPlayerHouse = building.GetBuildingType() == BuildingType.PLAYER_HOUSE;
        var (angleToRoad, vanX, paintersX) = isPlayerHouse ? (-90, -1.2f, 2.4f) : (0, 1.6f, -1.9f);
        return new SceneObject("painters", building.Object) { LocalEulerAngles = new(0, angleToRoad, 0) }.Add<BuildingPainters>(painters =>
        {
            painters.vanX = vanX;
            painters.paintersX = paintersX;
        });
    }

    /// <summary>Lets the van appear on the road and drive to the building, where the painters get out.</summary>
    protected override void OnCreated()
    {
        van = new SceneObject("van", Object)
        {
            LocalPosition = new(ArrivalDistance, 0, DistanceToRoad),
            LocalEulerAngles = new(0, -90, 0),
            LocalScale = new(1.15f),
        };
        TrafficController.SetRightOfWay(van, true);
        van.Add<ModelView>(static view =>
        {
            view.ModelName = "painters_van";
            view.MovesConstantly = true;
        });

        HelperCore.TriggerAudio("painters_van");
        van.TweenLocalPosition(new(vanX, 0, DistanceToRoad), ArrivalSeconds).OnEnd = AddPainters;
    }

    /// <summary>Lets the painters get out of the van and walk to their places on the pavement.</summary>
    void AddPainters()
    {
        AddPainter(place: new(paintersX - 0.6f, 0, DistanceToPavement), facingDegrees: 160, skinIndex: 0);
        AddPainter(place: new(paintersX + 0.6f, 0, DistanceToPavement + 0.2f), facingDegrees: 200, skinIndex: 1);
    }

    void AddPainter(Vector3 place, float facingDegrees, int skinIndex)
    {
        // inside the van, nothing is seen of them
        var painter = CheeringPeopleAnimations.AddPerson(Object, "painter", van.LocalPosition, facingDegrees, skinIndex);
        painters.Add(painter);
        var walk = CheeringPeopleAnimations.MakePersonWalk(painter, place, WalkSpeed, facingDegrees);
        painter.StartRoutine(PaintingRoutine, Paint(painter, walk));
    }

    /// <summary>Lets a painter move the brush up and down after reaching the place beside the building.</summary>
    IEnumerator Paint(ModelView painter, Routine walk)
    {
        const float strokesPerSecond = 1.1f, middleAngle = -105, strokeAngle = 32;
        yield return walk;
        workingPainters.Add(painter);

        var arm = painter.FindPart("arm")!;
        for (var seconds = 0f; ; seconds += painter.World.Time.DeltaSeconds)
        {
            var lift = MathF.Min(1, seconds * 3);
            arm.LocalEulerAngles = new(lift * (middleAngle + strokeAngle * MathF.Sin(seconds * strokesPerSecond * MathF.Tau)), 0, 0);
            yield return null;
        }
    }

    /// <summary>Lets a painter lower the brush.</summary>
    static void StopPainting(ModelView painter)
    {
        painter.StartRoutine(PaintingRoutine, LowerArm());

        IEnumerator LowerArm()
        {
            painter.FindPart("arm")!.LocalEulerAngles = default;
            yield break;
        }
    }

    /// <summary>Lets the painters jump for joy, because the building has got a new look.</summary>
    public void Cheer(int jumpCount = 2) => CheeringPeopleAnimations.MakePeopleCheer(workingPainters, jumpCount);

    /// <summary>Lets the painters cheer, and confetti fly over the building. Called when the player has bought a skin.</summary>
    public void PlayCheerAnimation()
    {
        HelperCore.TriggerAudio("painters_cheer");
        Cheer(jumpCount: 6);
        var confetti = new SceneObject("confetti", Object) { LocalPosition = new(0, 5, 0) };
        confetti.Add<ParticleEffect>(static effect => effect.Style = ParticleStyle.Confetti with { StartArea = new(6, 1, 6) }).Stop();
    }

    /// <summary>Lets the painters run back to the van and drive away, and then removes this object.</summary>
    public void DriveAway()
    {
        // the van may not have arrived yet, and the painters must not get out any more
        World.Tweens.Kill(van);
        StartRoutine(AnimateDeparture());
    }

    IEnumerator AnimateDeparture()
    {
        workingPainters.Clear();
        painters.ForEach(StopPainting);
        var ways = painters.ConvertAll(painter =>
            CheeringPeopleAnimations.MakePersonWalk(painter, van.LocalPosition, RunSpeed));
        foreach (var way in ways)
            yield return way;

        painters.ForEach(static painter => painter.Object.Destroy());
        painters.Clear();

        // far away, the van becomes smaller until it is gone
        const float shrinkSeconds = 0.4f;
        van.TweenScale(default, shrinkSeconds, Ease.QuadIn, delay: DepartureSeconds - shrinkSeconds);
        yield return van.TweenLocalPosition(new(-DepartureDistance, 0, DistanceToRoad), DepartureSeconds, Ease.QuadIn);
        Object.Destroy();
    }
}
