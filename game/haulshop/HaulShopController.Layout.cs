namespace Vantor;

partial class HaulShopController
{
    /// <summary>The intensity of a lamp at full brightness.</summary>
    const float LampStrength = 1.3f;

    /// <summary>The distance between two cars. Only one of them is in view.</summary>
    public const float CarDistance = 13;

    /// <summary>The angles of the cars before they begin to turn to and fro. They point to the left, because the next one arrives from the right.</summary>
    public static readonly Vector3 CarRotation = new(0, -60, 0);

    /// <summary>The height on which the cars stand.</summary>
    const float TurntableTop = 0.17f;

    static readonly Vector3 cameraPosition = new(0, 3.3f, 15), cameraTarget = new(0, 1.25f, 0);

    /// <summary>The position of the light from the headlights, relative to a car.</summary>
    static readonly Vector3 headlightPosition = new(0, 0.9f, 4.2f);

    public static HaulShopController Build(SceneObject root)
    {
        RegisterCarModels(root.World.Assets);
        root.AddModel("haul_shop_room");
        var turntable = root.AddModel("haul_shop_turntable").Object;
        root.AddCamera(cameraPosition, cameraTarget, fieldOfView: 30);
        return root.Add<HaulShopController>(shop =>
        {
            shop.turntableLamps = AddTurntableLamps(root);

            // this lamp is lit only while a car flashes its headlights
            shop.headlightLamp = AddLamp(root, headlightPosition);
            shop.headlightLamp.LightRadius = 5;
            shop.headlightLamp.Enabled = false;
            shop.confetti = AddConfetti(root);
            shop.scrollCars = BuildCarScroll(root, turntable);
        });
    }

    /// <summary>Adds three lamps side by side, above the turntable and a little in front of it.</summary>
    static Lamp[] AddTurntableLamps(SceneObject root)
    {
        const float spacing = 3.4f, height = 4.4f, distanceInFront = 2.4f;
        return
        [
            AddLamp(root, new(-spacing, height, distanceInFront)),
            AddLamp(root, new(0, height, distanceInFront)),
            AddLamp(root, new(spacing, height, distanceInFront)),
        ];
    }

    static ParticleEffect AddConfetti(SceneObject root)
    {
        var confettiObject = new SceneObject("confetti", root) { LocalPosition = new(0, 1.2f, -1.8f) };
        return confettiObject.Add<ParticleEffect>(static effect =>
        {
            effect.Style = ParticleStyle.Confetti with { StartArea = new(5, 0, 0.6f), SpeedSpread = new(4, 2, 1.5f), SizeOverTime = new(1.2f, 1.2f, 0.6f) };
            effect.PlaysOnEnable = false;
        });
    }

    /// <summary>Creates the carousel with the cars. Three cells are enough for the car in view and its neighbours.</summary>
    static CarScrollObjects BuildCarScroll(SceneObject root, SceneObject turntable)
    {
        var carsObject = new SceneObject("cars", root) { LocalPosition = new(0, TurntableTop, 0) };
        var carRotation = AddCarRotation(carsObject);
        return carsObject.Add<CarScrollObjects>(cars =>
        {
            cars.autoRotation = carRotation;
            cars.turntable = turntable;
            cars.container = new SceneObject("container", carsObject);
            cars.cellPrefab = new("car", BuildCarCell);
            cars.poolCellsCount = 3;
            cars.spacing = CarDistance;

            // how far a swipe moves the cars
            cars.scrollSensitivity = 2.2f;
        });
    }

    /// <summary>Adds a component that turns the turntable and all cars slowly to and fro. They all show the same side at the same time, and never only their back.</summary>
    static SyncAutoRotation AddCarRotation(SceneObject carsObject)
    {
        const float swingDegrees = 14, degreesPerSecond = 6;
        return carsObject.Add<SyncAutoRotation>(static rotation =>
        {
            rotation.directionRotation = Vector3.UnitY;
            rotation.startRotation = CarRotation;
            rotation.speed = degreesPerSecond;
            rotation.swingDegrees = swingDegrees;
        });
    }

    static CarObjectsScrollCell BuildCarCell(SceneObject parent)
    {
        var cellObject = new SceneObject("car", parent);
        return cellObject.Add<CarObjectsScrollCell>(cell =>
        {
            cell.carParent = new SceneObject("turning", cellObject);
            cell.steeredCar = new SceneObject("steered", cell.carParent);
        });
    }

    static Lamp AddLamp(SceneObject root, Vector3 position)
    {
        var lampObject = new SceneObject("lamp", root) { LocalPosition = position };
        return lampObject.Add<Lamp>(static lamp =>
        {
            lamp.Intensity = LampStrength;
            lamp.LightRadius = 9;
        });
    }

    /// <summary>
    /// Registers the model of each car, and of each decorative object around a car, so that <see cref="CarObjectsScrollCell"/> can load them by their ID.
    /// </summary>
    static void RegisterCarModels(Assets assets)
    {
        // the shop has its own model of each car, which is clean and carries no load
        foreach (var car in GameData.Get<SettingsHaulShopCarScriptable>().Data.cars)
            RegisterModel(assets, address: car.id, modelName: $"{car.id}_show");

        foreach (var decorations in GameData.Get<SettingsHaulShopExtraScriptable>().Data.extraCarElementsDictionary.Values)
            foreach (var decoration in decorations.extraElermentsList)
                RegisterModel(assets, address: decoration.addressableId, modelName: decoration.addressableId);
    }

    /// <summary>Registers a model under an address. Does nothing if the address is already registered, for example by an earlier visit to the shop.</summary>
    static void RegisterModel(Assets assets, string address, string modelName)
    {
        if (assets.Exists(address))
            return;

        assets.RegisterTemplate(address, parent =>
        {
            var modelObject = new SceneObject(address, parent);
            modelObject.Add<ModelView>(view =>
            {
                view.ModelName = modelName;

                // lets the shadow turn with the car
                view.MovesConstantly = true;
            });
            return modelObject;
        });
    }
}
