namespace Tests.Game.Auction;

/// <summary>Tests the 3D model of the car that carries the items home.</summary>
public sealed class HaulCarTests : WorldTest
{
    readonly SceneObject car;

    public HaulCarTests() => car = new("car");

    Animator CarAnimator => car.Get<Animator>()!;

    ModelView CarModelView => car.Get<ModelView>()!;

    SceneObject CarBody => CarModelView.FindPart("body")!;

    List<ModelView> LoadedBoxes => CarBody.Find("bed")!.GetAllInBranch<ModelView>();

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

        // removes the second box; another one that has no space falls on the car at the same time, and must fall off again
        carModel.NextBoxToRemoveIndex = 1;
        CarAnimator.Play(HaulCarModel.RemoveBoxAnimationName);
        CarAnimator.Play(HaulCarModel.RejectBoxAnimationName);
        StepWorld(120);
        Assert.Equal(["box_toys", "box_technology"], LoadedBoxes.Select(static box => box.ModelName));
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
        // fills the car
        var carModel = CreateCar(modelName);
        carModel.BoxCapacity = capacity;
        LoadBoxes(capacity);

        // rents a trailer, which can make space for more boxes
        carModel.BoxCapacity = capacityWithTrailer;
        LoadBoxes(capacityWithTrailer - capacity);

        // drops another box on the full car, and waits until it has almost landed on top of the others
        CarAnimator.Play(HaulCarModel.RejectBoxAnimationName);
        StepWorld(29);
        AssertBoxesAreUnderRoof();

        void LoadBoxes(int count)
        {
            for (; count > 0; count--)
            {
                CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
                StepWorld(30);
            }
        }
    }

    void AssertBoxesAreUnderRoof()
    {
        var bodyMesh = CarModelView.Model.GetPartMesh(CarModelView.Model.FindPartIndex("body"));
        foreach (var box in LoadedBoxes)
        {
            // measures from the middle of the box upwards
            var bounds = box.Model.Bounds.Transform(box.Object.LocalToWorld * CarBody.WorldToLocal);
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
