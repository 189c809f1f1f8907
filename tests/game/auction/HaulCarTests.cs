namespace Tests.Game.Auction;

/// <summary>Tests the 3D model of the car that carries the items home.</summary>
public sealed class HaulCarTests : WorldTest
{
    readonly SceneObject car;

    public HaulCarTests() => car = new("car");

    Animator CarAnimator => car.Get<Animator>()!;

    HaulCarModel LoadCar(string model)
    {
        car.Add<ModelView>(view => view.ModelName = model);
        HaulCarModel.AddCarAnimations(car);
        return car.Get<HaulCarModel>()!;
    }

    string[] LoadedBoxes => [.. car.Get<ModelView>()!.FindPart("body")!.Find("bed")!.GetAllInBranch<ModelView>().Select(static view => view.ModelName)];

    [Fact]
    public void Loading_a_box_does_not_stop_the_arriving_haul_car()
    {
        LoadCar("pickup_haul");
        CarAnimator.Play(HaulCarModel.DriveInAnimationName);
        StepWorld(30);
        var startZ = car.LocalPosition.Z;
        CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
        StepWorld();
        Assert.InRange(car.LocalPosition.Z, startZ - 1, startZ);
        StepWorld(200);
        Assert.Equal((0, 1), (car.LocalPosition.Z, LoadedBoxes.Length));
    }

    [Theory]
    [InlineData("pickup_haul")]
    [InlineData("van_haul")]
    [InlineData("box_truck_haul")]
    [InlineData("monster_truck_haul")]
    public void Unloading_an_item_removes_its_own_box_from_the_haul_car(string model)
    {
        var load = LoadCar(model);
        foreach (var box in (string[])["box_toys", "box_nature", "box_technology"])
        {
            load.NextBoxToLoadModelName = box;
            CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
            StepWorld(40);
        }
        World.RenderScene.SelectVisible(new CameraView(new Vector3(0, 3, 20), -Vector3.UnitZ, 40), 16 / 9f, 720, RenderQuality.Middle);
        Assert.Equal(0, World.RenderScene.StillShadowCasters.InstanceCount); // the car moves on its springs, so its shadow is drawn anew in each frame
        Assert.NotEqual(0, World.RenderScene.MovingShadowCasters.InstanceCount);
        load.NextBoxToRemoveIndex = 1;
        CarAnimator.Play(HaulCarModel.RemoveBoxAnimationName);
        CarAnimator.Play(HaulCarModel.RejectBoxAnimationName);
        StepWorld(120);
        Assert.Equal(["box_toys", "box_technology"], LoadedBoxes);
    }

    [Theory]
    [InlineData("van_haul", 16, 16)]
    [InlineData("van_haul", 17, 17)]
    [InlineData("van_haul", 15, 18)]
    [InlineData("box_truck_haul", 27, 31)]
    public void Boxes_stay_under_the_roof_of_a_full_haul_car(string model, int capacity, int capacityWithTrailer)
    {
        var load = LoadCar(model);
        load.BoxCapacity = capacity;
        for (var number = 1; number <= capacityWithTrailer; number++)
        {
            // the player can rent a trailer when the car is full
            if (number > capacity)
                load.BoxCapacity = capacityWithTrailer;
            CarAnimator.Play(HaulCarModel.AddBoxAnimationName);
            StepWorld(30);
        }
        // a further box falls on the full car before it is rejected
        CarAnimator.Play(HaulCarModel.RejectBoxAnimationName);
        StepWorld(21);
        var carModel = car.Get<ModelView>()!;
        var (body, bodyMesh) = (carModel.FindPart("body")!, carModel.Model.GetPartMesh(carModel.Model.FindPartIndex("body")));
        foreach (var box in body.Find("bed")!.GetAllInBranch<ModelView>())
        {
            var bounds = box.Model.Bounds.Transform(box.Object.LocalToWorld * body.WorldToLocal);
            Assert.True(bodyMesh.FindHitDistance(new(bounds.Centre, Vector3.UnitY)) > bounds.Size.Y / 2, $"{bounds} is in the roof");
        }
    }

    [Fact]
    public void Engine_sound_stops_when_the_haul_car_is_destroyed()
    {
        var sounds = AudioController.GetOrCreate(World);
        StepWorld(2);
        car.Add<AnimatedHaulCarView>(static view => (view.carParent, view.scenery) = (view.Object, new("yard"))).SetCarEnter();
        StepWorld(150);
        Assert.Contains(sounds.ambienceSources, static source => source.IsPlaying);
        car.Destroy();
        StepWorld();
        Assert.DoesNotContain(sounds.ambienceSources, static source => source.IsPlaying);
    }
}
