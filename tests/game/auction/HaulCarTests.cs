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
        // lets the car drive towards its stop, which is at 0, for half a second
        CreateCar("pickup_haul");
        CarAnimator.Play(HaulCarModel.DriveInAnimationName);
        StepWorld(GameTime.StepsPerSecond / 2);

        // loads a box; in the next step, the car must move on by less than a metre, and not jump to its stop
        var distanceToStop = car.LocalPosition.Z;
        CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
        StepWorld();
        Assert.InRange(car.LocalPosition.Z, distanceToStop - 1, distanceToStop);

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

        AssertShadowIsDrawnInEachFrame();

        // removes the second box; at the same time, another box falls on the car, as if the car were full, and must fall off again
        carModel.NextBoxToRemoveIndex = 1;
        CarAnimator.Play(HaulCarModel.RemoveBoxAnimationName);
        CarAnimator.Play(HaulCarModel.RejectBoxAnimationName);
        StepWorld(120);
        Assert.Equal(["box_toys", "box_technology"], LoadedBoxes);
    }

    /// <summary>Checks that the car's shadow isn't drawn in advance, as for still objects, because the car moves on its springs.</summary>
    void AssertShadowIsDrawnInEachFrame()
    {
        var viewOfCar = new CameraView(Position: new(0, 3, 20), Direction: -Vector3.UnitZ, VerticalFieldOfViewDegrees: 40);
        World.RenderScene.SelectVisible(viewOfCar, aspectRatio: 16 / 9f, pictureHeight: 720, RenderQuality.Middle);
        Assert.Equal(0, World.RenderScene.StillShadowCasters.InstanceCount);
        Assert.NotEqual(0, World.RenderScene.MovingShadowCasters.InstanceCount);
    }

    /// <param name="capacity">The number of boxes that the car can carry without a trailer.</param>
    /// <param name="capacityWithTrailer">The number of boxes that it can carry after the player has rented a trailer.</param>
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
            // the player rents a trailer when the car is full
            if (boxCount > capacity)
                carModel.BoxCapacity = capacityWithTrailer;
            CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
            StepWorld(30);
        }

        // drops another box on the full car; 21 steps later, it has almost landed on top of the others, and hasn't fallen off yet
        CarAnimator.Play(HaulCarModel.RejectBoxAnimationName);
        StepWorld(21);

        // measures from the middle of each box upwards to the roof; this must be more than half of the box's height
        var carView = car.Get<ModelView>()!;
        var body = carView.FindPart("body")!;
        var bodyMesh = carView.Model.GetPartMesh(carView.Model.FindPartIndex("body"));
        foreach (var box in body.Find("bed")!.GetAllInBranch<ModelView>())
        {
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

        // this component plays the sound of the engine when the car drives in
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
