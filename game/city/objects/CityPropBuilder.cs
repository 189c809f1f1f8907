namespace Vantor;

/// <summary>Builds the objects in the city that move or are not always there, such as the bus, the gift and the mail van.</summary>
public static class CityPropBuilder
{
    /// <summary>Id of the mail van, for its model and for the event that makes it drive into the city.</summary>
    public const string MailVanObjectId = "visitor_van";

    const string GiftId = "city_gift";

    public static void RegisterPropModels(Assets assets)
    {
        HaulCarModels.RegisterModels(assets);
        RoadTrashBuilder.RegisterTrashModels(assets);
        assets.RegisterTemplate(GiftId, CreateGift);
        assets.RegisterTemplate(MailVanObjectId, CreateMailVan);
        // the object that handles taps on the gift
        assets.RegisterTemplate("interactable_rewarded_video_city_obj",
            static parent => new SceneObject("reward", parent).Add<RewardedVideoCityObjView>().Object);
    }

    static SceneObject CreateGift(SceneObject? parent)
    {
        var gift = new SceneObject(GiftId, parent) { LocalScale = new(1.2f) };
        var model = new SceneObject("model", gift);
        model.Add<ModelView>(static view => view.ModelName = GiftId);
        var tapArea = gift.Add<BoxCollider>();
        tapArea.FitToModels();
        gift.Add<BaseCityObjectComponent>(component => component.objCollider = tapArea);

        if (!gift.World.GetSingleton<GiftLandingState>().HasLanded)
            gift.Add<ParachuteLanding>(landing => landing.Model = model);
        return gift;
    }

    static SceneObject CreateMailVan(SceneObject? parent)
    {
        var van = new SceneObject(MailVanObjectId, parent);
        van.Add<ModelView>(static view =>
        {
            view.ModelName = "van";
            view.SkinName = "mail";
            view.MovesConstantly = true;
        });
        return van;
    }

    /// <summary>Builds the moving and temporary objects, such as the bus and the gift, at their places in the city.</summary>
    /// <param name="plazaPosition">Centre of the block with the bus stop.</param>
    public static void BuildProps(SceneObject parent, Vector3 plazaPosition)
    {
        RoadTrashBuilder.BuildTrashSpots(parent);

        // the bus stops at the south side of the plaza, and the gift appears between the clock tower and the fountain, where nothing hides it
        var busStop = plazaPosition + new Vector3(0.6f, 0.03f, 15.9f);
        var giftPosition = plazaPosition + new Vector3(3.4f, 0.24f, -2.6f);
        BuildBus(new SceneObject("bus to the neighbours", parent) { LocalPosition = busStop, LocalEulerAngles = new(0, -90, 0) });
        BuildGift(new SceneObject("gift", parent) { LocalPosition = giftPosition });

        BuildHaulCar(parent);
        BuildMailVan(new SceneObject("mail van route", parent));
    }

    static void BuildBus(SceneObject bus)
    {
        var model = bus.Add<ModelView>(static view => view.ModelName = "bus_city");
        var tapArea = bus.Add<BoxCollider>();
        tapArea.FitToModels();
        bus.Layer = (int)LayerType.INTERACTABLE_OBJ;
        bus.Add<BusCityObjectView>(view =>
        {
            view.objCollider = tapArea;
            view.busModel = model;
            // the bus gets one of these colours at random. "" stands for the colours of the model itself
            view.busColors = ["", .. model.Model.SkinNames];
            view.notification = FloatingSignCanvas.AddSign(bus, heightAboveTarget: 4.6f);
            CityPinFactory.AddPin(view.notification, "bus_ticket", ButtonStyle.Navigation, view.OnTapInteractableObj, size: 46);
        });
    }

    /// <summary>Prepares the place of the gift, which appears later.</summary>
    static void BuildGift(SceneObject place)
    {
        var gift = place.Add<BaseCityObjController>(controller =>
        {
            // the RewardedVideoCityObjController below decides when the gift appears
            controller.useTriggerLoadObj = false;
            controller.cityObjectAdressableId = GiftId;
            controller.cityInteractableObjectType = CityInteractableObjectType.REWARDED_VIDEO;

            // the effects when the player has taken the gift
            controller.endFeedback = place.AddFeedbackEffects(
                new ParticlesFeedback(place, ParticleStyle.Confetti), new AudioFeedback(AudioList.REPAIR_SUCCESS));
        });
        place.Add<RewardedVideoCityObjController>(controller => controller.cityObjController = gift);
    }

    /// <summary>Builds the car that brings items home. It drives along the southern edge of the city to the storage.</summary>
    static void BuildHaulCar(SceneObject parent)
    {
        // the car waits below the ground until it is needed
        var car = new SceneObject("haul car", parent) { LocalPosition = new(0, -50, 0) };
        car.Add<WheelAnimation>();
        var camera = BuildFollowCamera(parent, car);
        parent.Add<AnimatedTruckView>(truck =>
        {
            truck.carParent = car;
            truck.virtualCamera = camera;
            truck.path = HaulCarPath;
            truck.delayToMoveAfterExitAuction = 0.3f; // until the loading screen is open
            truck.moveDuration = 4.7f; // slow enough for the corner
            truck.delayToGoBack = 3.7f; // until the porter has closed the gate
            truck.drivingCameraOffset = new(-5, 18, 15.5f);
            truck.unloadingCameraOffset = new(-5.5f, 11, 8.6f);
            truck.unloadingPlace = new(-2.8f, 0.8f, -0.6f);
            truck.exitPath = HaulCarExitPath;
            truck.countryPath = CityModelBuilder.GetLaneToTunnel("south");
        });
    }

    /// <summary>
    /// Builds a camera that follows the car from the south, and looks down on it. It doesn't turn with the car, because the whole city would turn in the picture.
    /// </summary>
    static VirtualCamera BuildFollowCamera(SceneObject parent, SceneObject car)
    {
        // the camera also shows the road before the car is there, so it isn't a child of the car
        var cameraObject = new SceneObject("follow camera", parent);
        cameraObject.SetActive(false);
        return cameraObject.Add<VirtualCamera>(camera =>
        {
            camera.Priority = 10;
            camera.FollowedObject = new SceneObject("camera target", car);
            camera.TargetScreenPosition = new(0.45f, 0.45f);
            camera.BlendSeconds = 1.2f;
            camera.LeaveSeconds = 1.6f;
        });
    }

    /// <summary>The x coordinate of a car that stands at the kerb before the storage.</summary>
    const float KerbX = -15.8f;

    /// <summary>The haul car's path from the west to the storage. It turns left, moves to the kerb, and brakes between the last two points.</summary>
    static readonly Vector3[] HaulCarPath =
    [
        new(-38, 0.03f, 74),
        .. GetCurve(new(-24.6f, 0.03f, 66), radius: 8, startAngle: 0, endAngle: 90),
        new(-16.4f, 0.03f, 64), new(-16.2f, 0.03f, 61.8f), new(-15.9f, 0.03f, 59.6f), new(KerbX, 0.03f, 58.6f),
        new(KerbX, 0.03f, 52.1f),
    ];

    /// <summary>Returns points on a part of a circle. The angles are in degrees: 0 is south of the centre, and 90 is east of it.</summary>
    static IEnumerable<Vector3> GetCurve(Vector3 centre, float radius, float startAngle, float endAngle)
    {
        const int lineCount = 12;
        for (var index = 0; index <= lineCount; index++)
        {
            var angle = float.Lerp(startAngle, endAngle, index / (float)lineCount);
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            yield return centre + new Vector3(sin, 0, cos) * radius;
        }
    }

    /// <summary>The haul car's path from the storage around the next block, and on to the country road in the south.</summary>
    static readonly Vector3[] HaulCarExitPath =
    [
        HaulCarPath[^1], new(KerbX, 0.03f, 42), new(-15.4f, 0.03f, 40), new(-14.4f, 0.03f, 38.5f), new(-13, 0.03f, 37.7f), new(-11.5f, 0.03f, 37.4f),
        new(11.5f, 0.03f, 37.4f), new(14, 0.03f, 37.6f), new(15.6f, 0.03f, 38.4f), new(16.4f, 0.03f, 40), new(16.4f, 0.03f, 42), new(16.3f, 0.03f, 76.8f),
    ];

    /// <summary>Path on which the mail van drives from the hangar of the airstrip into the city.</summary>
    static readonly Vector3[] MailVanPath =
        [new(61, 0.06f, -93), new(60.4f, 0.06f, -87), new(55, 0.06f, -80.5f), new(52.8f, 0.03f, -72), new(52.6f, 0.03f, -64), new(52.6f, 0.03f, -54)];

    /// <summary>The mail van's path out of the city: it turns right twice, and then follows the country road in the north.</summary>
    static readonly Vector3[] MailVanExitPath =
    [
        MailVanPath[^1],
        .. GetCurve(new(48.4f, 0.03f, -42.2f), radius: 4.2f, startAngle: 90, endAngle: 0),
        .. GetCurve(new(-11.8f, 0.03f, -42.2f), radius: 4.2f, startAngle: 0, endAngle: -90),
        .. CityModelBuilder.GetLaneToTunnel("north"),
    ];

    /// <summary>Prepares the visits of the mail van. It drives into the city and out again whenever a TriggerLoadObjCity event names its id.</summary>
    static void BuildMailVan(SceneObject route)
    {
        route.Add<EnterExitAnimatedCityObjController>(static van =>
        {
            // the van's model and the event that calls the van have the same id
            van.cityObjectAdressableId = MailVanObjectId;
            van.cityObjectUniqueId = MailVanObjectId;

            // the van drives in, waits for a moment, drives on to the country road and disappears in its tunnel
            van.enterPath = MailVanPath;
            van.exitPath = MailVanExitPath;
            van.moveDuration = 7;
            van.autoExit = true;
            van.destroyOnExit = true;
        });
        route.Add<MailVanTimer>();
    }

    /// <summary>Calls the mail van every few minutes while the player looks at the city.</summary>
    sealed class MailVanTimer : Component
    {
        const float SecondsBetweenVisits = 200;

        // the first visit comes earlier than the others
        float secondsLeft = SecondsBetweenVisits / 4;

        protected override void OnStep()
        {
            secondsLeft -= World.Time.DeltaSeconds;
            if (secondsLeft > 0 || !CityPages.IsCityInView)
                return;

            secondsLeft = SecondsBetweenVisits;
            // this event lets the van drive into the city
            Send(new TriggerLoadObjCity(MailVanObjectId));
        }
    }
}
