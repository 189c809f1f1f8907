namespace Tests.Game.Auction;

/// <summary>Tests the 3D model of the car that carries the items home.</summary>
public sealed class HaulCarTests : WorldTest
{
    readonly SceneObject car;

    public HaulCarTests() => car = new("car");

    Animator CarAnimator => car.Get<Animator>()!;

    /// <summary>The names of the models of the boxes on the car.</summary>
    string[] LoadedBoxes
    {
        get
        {
            var cargoBed = car.Get<ModelView>()!.FindPart("body")!.Find("bed")!;
            return [.. cargoBed.GetAllInBranch<ModelView>().Select(static view => view.ModelName)];
        }
    }

    HaulCarModel CreateCar(string modelName)
    {
        car.Add<ModelView>(view => view.ModelName = modelName);
        HaulCarModel.AddCarAnimations(car);
        return car.Get<HaulCarModel>()!;
    }

    [Fact]
    public void Loading_a_box_does_not_stop_the_arriving_haul_car()
    {
        CreateCar("pickup_haul");
        CarAnimator.Play(HaulCarModel.DriveInAnimationName);
        StepWorld(30);

        // the car must go on from where it is, and not jump to its stop
        var positionBefore = car.LocalPosition.Z;
        CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
        StepWorld();
        Assert.InRange(car.LocalPosition.Z, positionBefore - 1, positionBefore);

        // the car must reach its stop with the new box
        StepWorld(200);
        Assert.Equal(0, car.LocalPosition.Z);
        Assert.Single(LoadedBoxes);
    }

    [Theory]
    [InlineData("pickup_haul")]
    [InlineData("van_haul")]
    [InlineData("box_truck_haul")]
    [InlineData("monster_truck_haul")]
    public void Unloading_an_item_removes_its_own_box_from_the_haul_car(string modelName)
    {
        var carModel = CreateCar(modelName);
        foreach (var box in (string[])["box_toys", "box_nature", "box_technology"])
        {
            carModel.NextBoxToLoadModelName = box;
            CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
            StepWorld(40);
        }

        // the car must cast a shadow that is drawn anew in each frame, because it moves on its springs
        var viewOfCar = new CameraView(Position: new(0, 3, 20), Direction: -Vector3.UnitZ, VerticalFieldOfViewDegrees: 40);
        World.RenderScene.SelectVisible(viewOfCar, aspectRatio: 16 / 9f, pictureHeight: 720, RenderQuality.Middle);
        Assert.Equal(0, World.RenderScene.StillShadowCasters.InstanceCount);
        Assert.NotEqual(0, World.RenderScene.MovingShadowCasters.InstanceCount);

        // removes the second box; a further box that is rejected meanwhile must not stay on the car either
        carModel.NextBoxToRemoveIndex = 1;
        CarAnimator.Play(HaulCarModel.RemoveBoxAnimationName);
        CarAnimator.Play(HaulCarModel.RejectBoxAnimationName);
        StepWorld(120);
        Assert.Equal(["box_toys", "box_technology"], LoadedBoxes);
    }

    /// <param name="capacity">The number of boxes that the car can carry without a trailer.</param>
    [Theory]
    [InlineData("van_haul", 16, 16)]
    [InlineData("van_haul", 17, 17)]
    [InlineData("van_haul", 15, 18)]
    [InlineData("box_truck_haul", 27, 31)]
    public void Boxes_stay_under_the_roof_of_a_full_haul_car(string modelName, int capacity, int capacityWithTrailer)
    {
        var carModel = CreateCar(modelName);
        carModel.BoxCapacity = capacity;
        for (var boxCount = 1; boxCount <= capacityWithTrailer; boxCount++)
        {
            // the player can rent a trailer when the car is full
            if (boxCount > capacity)
                carModel.BoxCapacity = capacityWithTrailer;
            CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
            StepWorld(30);
        }

        // a further box falls on the full car before it is rejected
        CarAnimator.Play(HaulCarModel.RejectBoxAnimationName);
        StepWorld(21);

        var carView = car.Get<ModelView>()!;
        var body = carView.FindPart("body")!;
        var bodyMesh = carView.Model.GetPartMesh(carView.Model.FindPartIndex("body"));
        foreach (var box in body.Find("bed")!.GetAllInBranch<ModelView>())
        {
            // looks up from the middle of the box; the roof must be higher than the top of the box
            var bounds = box.Model.Bounds.Transform(box.Object.LocalToWorld * body.WorldToLocal);
            var distanceToRoof = bodyMesh.FindHitDistance(new(bounds.Centre, Vector3.UnitY));
            Assert.True(distanceToRoof > bounds.Size.Y / 2, $"{bounds} is in the roof");
        }
    }

    [Fact]
    public void Engine_sound_stops_when_the_haul_car_is_destroyed()
    {
        var sounds = AudioController.GetOrCreate(World);
        StepWorld(2);
        var carView = car.Add<AnimatedHaulCarView>(static view =>
        {
            view.carParent = view.Object;
            view.scenery = new("yard");
        });

        // the engine must be heard when the car arrives
        carView.SetCarEnter();
        StepWorld(150);
        Assert.Contains(sounds.ambienceSources, static source => source.IsPlaying);

        // the sound must stop with the car
        car.Destroy();
        StepWorld();
        Assert.DoesNotContain(sounds.ambienceSources, static source => source.IsPlaying);
    }
}
