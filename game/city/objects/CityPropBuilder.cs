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
        assets.RegisterTemplate(GiftId, static parent =>
        {
            var gift = new SceneObject(GiftId, parent) { LocalScale = new(1.2f) };
            gift.Add<ModelView>(static view => view.ModelName = GiftId);
            var box = gift.Add<BoxCollider>();
            box.FitToModels();
            gift.Add<BaseCityObjectComponent>(one => one.objCollider = box);
            return gift;
        });
        assets.RegisterTemplate(MailVanObjectId, static parent => new SceneObject(MailVanObjectId, parent).Add<ModelView>(static view =>
        {
            view.ModelName = "van";
            view.SkinName = "mail";
            view.MovesConstantly = true;
        }).Object);
        assets.RegisterTemplate("interactable_rewarded_video_city_obj",
            static parent => new SceneObject("reward", parent).Add<RewardedVideoCityObjView>().Object);
    }

    /// <summary>Builds the moving and temporary objects, such as the bus and the gift, at their places in the city.</summary>
    /// <param name="plazaPosition">Centre of the block with the bus stop.</param>
    public static void BuildProps(SceneObject parent, Vector3 plazaPosition)
    {
        RoadTrashBuilder.BuildTrashSpots(parent);
        BuildBus(new SceneObject("bus to the neighbours", parent)
        {
            LocalPosition = plazaPosition + new Vector3(0.6f, 0.03f, 15.9f),
            LocalEulerAngles = new(0, 90, 0),
        });
        BuildGift(new SceneObject("gift", parent) { LocalPosition = plazaPosition + new Vector3(3.2f, 0.24f, -7) });
        BuildHaulCar(parent);
        BuildMailVan(new SceneObject("visitor", parent));
    }

    static void BuildBus(SceneObject parent)
    {
        var view = parent.Add<ModelView>(static one => one.ModelName = "bus_city");
        var box = parent.Add<BoxCollider>();
        box.FitToModels();
        parent.Layer = (int)LayerType.INTERACTABLE_OBJ;
        parent.Add<BusCityObjectView>(bus =>
        {
            bus.objCollider = box;
            bus.busModel = view;
            bus.busColors = ["", .. view.Model.SkinNames];
            bus.notification = FloatingSignCanvas.AddSign(parent, 4.6f);
            CityPinFactory.CreatePin(bus.notification, "bus_ticket", ButtonStyle.Navigation, bus.OnTapInteractableObj, 46);
        });
    }

    static void BuildGift(SceneObject parent)
    {
        var controller = parent.Add<BaseCityObjController>(one =>
        {
            one.useTriggerLoadObj = false;
            one.cityObjectAdressableId = GiftId;
            one.cityInteractableObjectType = CityInteractableObjectType.REWARDED_VIDEO;
            one.endFeedback = parent.AddFeedbackEffects(new ParticlesFeedback(parent, ParticleStyle.Confetti), new AudioFeedback(AudioList.REPAIR_SUCCESS));
        });
        parent.Add<RewardedVideoCityObjController>(one => one.cityObjController = controller);
    }

    /// <summary>Builds the car that brings items home. It drives along the southern edge of the city to the storage, on lanes that no other car uses.</summary>
    static void BuildHaulCar(SceneObject parent)
    {
        var car = new SceneObject("haul car", parent) { LocalPosition = new(0, -50, 0) };
        car.Add<WheelAnimation>();
        var cameraObject = new SceneObject("seat", car) { LocalPosition = new(0, 12.5f, -15), LocalRotation = Maths.DirectionToRotation(new(0, -11, 17)) };
        cameraObject.SetActive(false);
        parent.Add<AnimatedTruckView>(truck =>
        {
            truck.carParent = car;
            truck.virtualCamera = cameraObject.Add<VirtualCamera>(static camera => camera.Priority = 10);
            truck.path = HaulCarPath;
        });
    }

    static readonly Vector3[] HaulCarPath = [new(-48, 0.03f, 74), new(-27, 0.03f, 74), new(-18.6f, 0.03f, 71), new(-16.6f, 0.03f, 63), new(-16.6f, 0.03f, 48)];

    /// <summary>Path on which the mail van drives from the north into the city.</summary>
    static readonly Vector3[] MailVanPath = [new(54, 0.03f, -80), new(52.6f, 0.03f, -62), new(52.6f, 0.03f, -44)];

    /// <summary>Builds the mail van. It drives into the city and out again whenever a TriggerLoadObjCity event names its id.</summary>
    static void BuildMailVan(SceneObject parent)
    {
        parent.Add<EnterExitAnimatedCityObjController>(static one =>
        {
            one.cityObjectAdressableId = MailVanObjectId;
            one.cityObjectUniqueId = MailVanObjectId;
            one.enterPath = MailVanPath;
            one.returnEnterPath = true;
            one.autoExit = true;
            one.destroyOnExit = true;
        });
        parent.Add<MailVanTimer>();
    }

    /// <summary>Calls the mail van every few minutes while the player looks at the city.</summary>
    sealed class MailVanTimer : Component
    {
        const float SecondsBetweenVisits = 200;

        float secondsLeft = SecondsBetweenVisits / 4;

        protected override void OnStep()
        {
            if ((secondsLeft -= World.Time.DeltaSeconds) > 0 || !CityPages.IsCityInView)
                return;
            secondsLeft = SecondsBetweenVisits;
            Send(new TriggerLoadObjCity(MailVanObjectId));
        }
    }
}
