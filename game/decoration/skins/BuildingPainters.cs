namespace Vantor;

/// <summary>The painters and their van, who stand beside a building while the player chooses its skins.</summary>
public sealed class BuildingPainters : Component
{
    const float DriveSeconds = 1.1f;

    /// <summary>The distance that the van drives on each side of the building, from where it appears and to where it vanishes.</summary>
    const float DriveDistance = 26;

    /// <summary>The distance between the building's centre and the road on which the van drives.</summary>
    const float DistanceToRoad = 8.2f;

    readonly List<ModelView> painters = [];
    SceneObject van = null!;

    // positive x coordinates are to the right of the building, as seen from the road
    static readonly Vector3 startPosition = new(DriveDistance, 0, DistanceToRoad), parkingPosition = new(-2.4f, 0, DistanceToRoad);

    /// <summary>Lets the painters drive to a building: on the road west of the player's house, or on the one south of the gallery.</summary>
    public static BuildingPainters SendToBuilding(BuildingView building)
    {
        var angleToRoad = building.GetBuildingType() == BuildingType.PLAYER_HOUSE ? -90 : 0;
        return new SceneObject("painters", building.Object) { LocalEulerAngles = new(0, angleToRoad, 0) }.Add<BuildingPainters>();
    }

    /// <summary>Lets the van appear on the road and drive to the building, where the painters get out.</summary>
    protected override void OnCreated()
    {
        van = new SceneObject("van", Object)
        {
            LocalPosition = startPosition,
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
        van.TweenLocalPosition(parkingPosition, DriveSeconds).OnEnd = AddPaintersBesideVan;
    }

    void AddPaintersBesideVan()
    {
        painters.Add(CheeringPeopleAnimations.AddPerson(Object, "painter", new(2, 0, DistanceToRoad - 1), facingDegrees: 160));
        painters.Add(CheeringPeopleAnimations.AddPerson(Object, "painter", new(3.3f, 0, DistanceToRoad - 0.7f), facingDegrees: 200, skinIndex: 1));
    }

    /// <summary>Lets the painters cheer. Called when the player has bought a skin.</summary>
    public void PlayCheerAnimation()
    {
        HelperCore.TriggerAudio("painters_cheer");
        CheeringPeopleAnimations.MakePeopleCheer(painters, jumpCount: 6);
        CheeringPeopleAnimations.ThrowCaps(Object, new(2.6f, 2, DistanceToRoad - 0.9f), "painters_cap");
    }

    /// <summary>Lets the van drive away with the painters, and then removes this object.</summary>
    public void DriveAway()
    {
        painters.ForEach(static painter => painter.Object.Destroy());
        painters.Clear();

        // the van may not have arrived yet, and the painters must not get out any more
        World.Tweens.Kill(van);
        van.TweenLocalPosition(new(-DriveDistance, 0, DistanceToRoad), DriveSeconds * 1.4f, Ease.QuadIn).OnEnd = Object.Destroy;
    }
}
