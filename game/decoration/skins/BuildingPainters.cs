namespace Vantor;

/// <summary>The painters and their van, who stand beside a building while the player chooses its skins.</summary>
public sealed class BuildingPainters : Component
{
    const float DriveSeconds = 1.1f;

    /// <summary>The distance that the van drives on each side of the building, from where it appears and to where it vanishes.</summary>
    const float DriveDistance = 26;

    /// <summary>The distance between the building's centre and the road on which the van drives.</summary>
    const float DistanceToRoad = 9.1f;

    /// <summary>The distance between the building's centre and the painters on the pavement.</summary>
    const float DistanceToPavement = 7.4f;

    readonly List<ModelView> painters = [];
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
            LocalPosition = new(DriveDistance, 0, DistanceToRoad),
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
        van.TweenLocalPosition(new(vanX, 0, DistanceToRoad), DriveSeconds).OnEnd = AddPainters;
    }

    void AddPainters()
    {
        var firstPlace = new Vector3(paintersX - 0.6f, 0, DistanceToPavement);
        var secondPlace = new Vector3(paintersX + 0.6f, 0, DistanceToPavement + 0.2f);
        painters.Add(CheeringPeopleAnimations.AddPerson(Object, "painter", firstPlace, facingDegrees: 160));
        painters.Add(CheeringPeopleAnimations.AddPerson(Object, "painter", secondPlace, facingDegrees: 200, skinIndex: 1));
    }

    /// <summary>Lets the painters cheer. Called when the player has bought a skin.</summary>
    public void PlayCheerAnimation()
    {
        HelperCore.TriggerAudio("painters_cheer");
        CheeringPeopleAnimations.MakePeopleCheer(painters, jumpCount: 6);
        CheeringPeopleAnimations.ThrowCaps(Object, new(paintersX, 2, DistanceToPavement + 0.1f), "painters_cap");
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
