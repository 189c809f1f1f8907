namespace Vantor;

/// <summary>The painters and their van, who stand beside a building while the player chooses its skins.</summary>
public sealed class BuildingPainters : Component
{
    const float ArrivalSeconds = 1.1f, DepartureSeconds = 2.8f, WalkSpeed = 4.2f, RunSpeed = 4.5f;

    /// <summary>The distances from the building at which the van appears and disappears. Until there, the road is straight.</summary>
    const float ArrivalDistance = 26, DepartureDistance = 44;

    /// <summary>The distances from the building's centre towards the road. The painters stand just outside the sheet that covers the building.</summary>
    const float MetresFromBuildingToPainters = 5.9f, MetresFromBuildingToRoad = 9.1f;

    /// <summary>The distances from the centre of the van along the road.</summary>
    const float MetresFromVanToLoadingSpace = 1.5f, MetresFromVanToFirstPainter = 4.7f, MetresFromVanToSecondPainter = 3.5f;

    /// <summary>The distance from the centre of the van at which the painters can walk past its open doors.</summary>
    const float MetresFromVanToWay = 4.3f;

    /// <summary>The height above the road at which the painters stand in the van. Their heads are just below its roof.</summary>
    const float FloorHeight = 0.2f;

    const int PainterCount = 2;

    const float DoorSeconds = 0.3f, OpenDoorDegrees = 105;

    /// <summary>The name of the routine that moves a painter's brush.</summary>
    const string PaintingRoutine = "painting";

    readonly List<ModelView> painters = [];

    /// <summary>The painters who have reached their places. Those who still walk can't jump.</summary>
    readonly List<ModelView> workingPainters = [];
    ModelView van = null!;

    /// <summary>Where the van parks. Positive numbers are to the right of the building's centre, as seen from the road.</summary>
    float vanX;

    /// <summary>The place in the van where the painters get out and in.</summary>
    Vector3 LoadingSpace => new(vanX + MetresFromVanToLoadingSpace, FloorHeight, MetresFromBuildingToRoad);

    /// <summary>The place behind the van's open doors where the painters turn on their way to the building and back.</summary>
    Vector3 PlaceBehindVan => new(vanX + MetresFromVanToWay, 0, MetresFromBuildingToRoad);

    /// <summary>Whether all painters have reached their places beside the building.</summary>
    public bool AreAtBuilding => workingPainters.Count == PainterCount;

    /// <summary>Whether the painters move their brushes. They only do so while a sheet covers the building.</summary>
    public bool ArePainting { get; set; }

    /// <summary>Lets the painters drive to a building: on the road west of the player's house, or on the one south of the gallery.</summary>
    public static BuildingPainters SendToBuilding(BuildingView building)
    {
        // in both places, the camera sees the van and the painters, and nothing else stands there
        var isPlayerHouse = building.GetBuildingType() == BuildingType.PLAYER_HOUSE;
        var (angleToRoad, vanX) = isPlayerHouse ? (-90, -1.6f) : (0, -2.2f);
        return new SceneObject("painters", building.Object) { LocalEulerAngles = new(0, angleToRoad, 0) }.Add<BuildingPainters>(painters =>
            painters.vanX = vanX);
    }

    /// <summary>Lets the van appear on the road and drive to the building, where the painters get out.</summary>
    protected override void OnCreated()
    {
        var vanObject = new SceneObject("van", Object)
        {
            LocalPosition = new(ArrivalDistance, 0, MetresFromBuildingToRoad),
            LocalEulerAngles = new(0, -90, 0),
            LocalScale = new(1.15f),
        };
        TrafficController.SetRightOfWay(vanObject, true);
        van = vanObject.Add<ModelView>(static view =>
        {
            view.ModelName = "painters_van";
            view.MovesConstantly = true;
        });

        HelperCore.TriggerAudio("painters_van");
        vanObject.TweenLocalPosition(new(vanX, 0, MetresFromBuildingToRoad), ArrivalSeconds).OnEnd = () => StartRoutine(OpenVan());
    }

    /// <summary>Opens the doors at the back of the van. The painters get out and walk to their places beside the building.</summary>
    IEnumerator OpenVan()
    {
        const float secondsBetweenPainters = 0.25f;
        yield return TurnDoors(OpenDoorDegrees);

        AddPainter(place: new(vanX + MetresFromVanToFirstPainter, 0, MetresFromBuildingToPainters), facingDegrees: 190, skinIndex: 0);
        yield return new WaitSeconds(secondsBetweenPainters);
        AddPainter(place: new(vanX + MetresFromVanToSecondPainter, 0, MetresFromBuildingToPainters), facingDegrees: 170, skinIndex: 1);
    }

    /// <summary>Opens or closes the two doors at the back of the van.</summary>
    Tween TurnDoors(float degrees)
    {
        van.FindPart("left_door")!.TweenRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitY, -degrees * MathF.PI / 180), DoorSeconds);
        return van.FindPart("right_door")!.TweenRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180), DoorSeconds);
    }

    void AddPainter(Vector3 place, float facingDegrees, int skinIndex)
    {
        const float backwardsDegrees = 90;
        var painter = CheeringPeopleAnimations.AddPerson(Object, "painter", LoadingSpace, backwardsDegrees, skinIndex);
        painters.Add(painter);
        var walk = CheeringPeopleAnimations.MakePersonWalk(painter, [PlaceBehindVan, place], WalkSpeed, facingDegrees);
        painter.StartRoutine(PaintingRoutine, Paint(painter, walk));
    }

    /// <summary>Lets a painter who has reached the place beside the building move the brush up and down while the painters work.</summary>
    IEnumerator Paint(ModelView painter, Routine walk)
    {
        // the arm hangs down at 0 degrees, and points forwards at -90
        const float raiseSeconds = 1 / 3f, strokesPerSecond = 1.1f, middleDegrees = -105, strokeDegrees = 32;
        yield return walk;
        workingPainters.Add(painter);

        var arm = painter.FindPart("arm")!;
        var raisedFraction = 0f;
        for (var seconds = 0f; ; seconds += painter.World.Time.DeltaSeconds)
        {
            // the arm already moves up and down while the painter raises or lowers it
            var raisedChange = painter.World.Time.DeltaSeconds / raiseSeconds;
            raisedFraction = Math.Clamp(raisedFraction + (ArePainting ? raisedChange : -raisedChange), 0, 1);
            var degrees = middleDegrees + strokeDegrees * MathF.Sin(seconds * strokesPerSecond * MathF.Tau);
            arm.LocalEulerAngles = new(raisedFraction * degrees, 0, 0);
            yield return null;
        }
    }

    /// <summary>Lets a painter lower the brush.</summary>
    static void StopPainting(ModelView painter)
    {
        painter.StopRoutine(PaintingRoutine);
        painter.FindPart("arm")!.LocalEulerAngles = default;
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
        World.Tweens.Kill(van.Object);
        StopAllRoutines();
        StartRoutine(AnimateDeparture());
    }

    /// <summary>Returns the places on a painter's way back into the van. The way leads around the open door, unless the painter is still behind the van.</summary>
    Vector3[] GetWayToVan(ModelView painter)
    {
        const float halfVanWidth = 1;
        var isBehindVan = painter.Object.LocalPosition.Z > MetresFromBuildingToRoad - halfVanWidth;
        return isBehindVan ? [LoadingSpace] : [PlaceBehindVan, LoadingSpace];
    }

    /// <summary>Lets the painters run into their van, which then drives away.</summary>
    IEnumerator AnimateDeparture()
    {
        workingPainters.Clear();
        painters.ForEach(StopPainting);
        var runs = painters.ConvertAll(painter => CheeringPeopleAnimations.MakePersonWalk(painter, GetWayToVan(painter), RunSpeed));
        foreach (var run in runs)
            yield return run;

        painters.ForEach(static painter => painter.Object.Destroy());
        painters.Clear();
        yield return TurnDoors(0);

        // the van drives on along the road. Far away, it becomes smaller until it is gone
        const float shrinkSeconds = 0.4f;
        van.Object.TweenScale(default, shrinkSeconds, Ease.QuadIn, delay: DepartureSeconds - shrinkSeconds);
        yield return van.Object.TweenLocalPosition(new(-DepartureDistance, 0, MetresFromBuildingToRoad), DepartureSeconds, Ease.QuadIn);
        Object.Destroy();
    }
}
