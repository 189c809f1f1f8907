namespace Vantor;

partial class HaulShopController
{
    const float LampStrength = 1.3f, CarDistance = 13, TurntableTop = 0.17f;

    static readonly Vector3 cameraPosition = new(0, 3.3f, 15), cameraTarget = new(0, 1.25f, 0);

    public static HaulShopController Build(SceneObject root)
    {
        RegisterCarModels(root.World.Assets);
        root.AddModel("haul_shop_room");
        root.AddModel("haul_shop_turntable");
        root.AddCamera(cameraPosition, cameraTarget, 30);
        return root.Add<HaulShopController>(shop =>
        {
            shop.turntableLamps = [.. new float[] { -3.4f, 0, 3.4f }.Select(x => AddLamp(root, new(x, 4.4f, 2.4f)))];
            shop.headlightLamp = AddLamp(root, new(1.5f, 1.2f, 5.4f));
            shop.headlightLamp.Enabled = false;
            shop.scrollCars = BuildCarScroll(root);
        });
    }

    static CarScrollObjects BuildCarScroll(SceneObject root)
    {
        var carsObject = new SceneObject("cars", root) { LocalPosition = new(0, TurntableTop, 0) };
        var rotation = carsObject.Add<SyncAutoRotation>(static one =>
        {
            one.directionRotation = Vector3.UnitY;
            one.startRotation = new(0, 52, 0);
            one.speed = 14;
        });
        return carsObject.Add<CarScrollObjects>(cars =>
        {
            cars.autoRotation = rotation;
            cars.container = new SceneObject("container", carsObject);
            cars.cellPrefab = new("car", static parent => new SceneObject("car", parent)
                .Add<CarObjectsScrollCell>(static cell => cell.carParent = new SceneObject("turning", cell.Object)));
            cars.spacing = CarDistance;
            cars.poolCellsCount = 3;
            cars.movementType = CarScrollObjects.MovementType.Lerp;
            cars.speed = 7;
            cars.scrollSensitivity = 2.2f;
        });
    }

    static Lamp AddLamp(SceneObject root, Vector3 position) => new SceneObject("lamp", root) { LocalPosition = position }.Add<Lamp>(static lamp =>
    {
        lamp.Intensity = LampStrength;
        lamp.LightRadius = 9;
    });

    /// <summary>Registers the model of each car, and of each decorative object around a car, under its ID.</summary>
    static void RegisterCarModels(Assets assets)
    {
        foreach (var car in DataContainers.Get<SettingsHaulShopCarScriptable>().Data.cars)
            Register(car.id, $"{car.id}_show");
        foreach (var decorations in DataContainers.Get<SettingsHaulShopExtraScriptable>().Data.extraCarElementsDictionary.Values)
            foreach (var decoration in decorations.extraElermentsList)
                Register(decoration.addressableId, decoration.addressableId);

        void Register(string address, string model)
        {
            if (!assets.Exists(address))
                assets.RegisterTemplate(address, parent => new SceneObject(address, parent).Add<ModelView>(view =>
                {
                    view.ModelName = model;
                    view.MovesConstantly = true;
                }).Object);
        }
    }
}
