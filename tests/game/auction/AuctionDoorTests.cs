using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

public sealed class AuctionDoorTests : WorldTest
{
    static GameplayUnitModel CurrentUnit => DataContainers.Get<RuntimeGameplayScriptable>().Data.GetCurrentUnit();

    public AuctionDoorTests() => FeatureLoader.AddAllFeatures(World);

    [Theory]
    [InlineData(1)]
    [InlineData(30)]
    [InlineData(100)]
    public void Skipping_the_opening_leaves_the_door_open_and_plays_its_sound_once(int steps)
    {
        StandaloneAuction.StartAuction(World, AuctionPlaces.Garage.Id);
        var doorSounds = 0;
        EventManager.Instance.AddListener<TriggerAudio>(sound => doorSounds += sound.data.audioClip == AuctionPlaces.Garage.DoorSound ? 1 : 0);
        AuctionCameraAnimation? opening = null;
        RunUntil(() => (opening = World.Scenes.Find<AuctionCameraAnimation>()) is { Object.IsActiveInHierarchy: true });
        StepWorld(steps);
        opening!.Skip();
        StepWorld(150);
        Assert.Equal((true, 1), (CurrentUnit.unitView!.Object.GetInBranch<AuctionDoor>(withInactive: true)!.doorTransition.hasEntered, doorSounds));
    }

    [Fact]
    public void Swipes_never_move_the_door_camera_or_make_the_unit_jump()
    {
        var (reached, begun) = (0, 0);
        EventManager.Instance.AddListener<OnAuctionCameraMovedToUnit>(_ => reached++);
        EventManager.Instance.AddListener<OnGuessThePriceRoundStarted>(_ => begun++);
        StandaloneAuction.StartAuction(World, AuctionPlaces.Stage.Id);
        var (gameplay, quiz) = (DataContainers.Get<RuntimeGameplayScriptable>().Data, DataContainers.Get<RuntimeGuessThePriceScriptable>().Data);
        RunUntil(() => gameplay.finishedPositioningItems);
        var doors = World.Scenes.Find<AuctionGenerator>()!.auctionSpaces;
        // moves the second unit behind another door, so that the camera leaves the first door and comes back to it
        gameplay.auctionUnitModels[1].SetAuctionSpace(4, doors[4]);
        for (var round = 1; round <= 3; round++)
        {
            RunUntil(() => reached == round);
            Assert.Same(CurrentUnit.unitView!.doorCamera, World.Cameras.ActiveCamera!.Object);
            var outside = CurrentUnit.unitView.doorCamera.Position;
            SwipeScreen(300);
            Assert.Equal(outside, CurrentUnit.unitView.doorCamera.Position);
            RunUntil(() => begun == round);
            StepWorld(60);
            var before = World.Cameras.WorldToScreen(CurrentUnit.unitView.focalPoint.Position);
            SwipeScreen(20);
            Assert.InRange(Vector3.Distance(before, World.Cameras.WorldToScreen(CurrentUnit.unitView.focalPoint.Position)), 0, 1);
            quiz.gameplayView!.ChoosePrice(quiz.GetCorrectAlternativeIndex());
        }
    }

    [Fact]
    public void The_light_of_a_unit_flashes_only_once_before_it_stays_on()
    {
        StandaloneAuction.StartAuction(World, AuctionPlaces.Garage.Id);
        RunUntil(() => World.Scenes.Find<AuctionCameraAnimation>() is { Object.IsActiveInHierarchy: true });
        var lamp = CurrentUnit.unitView!.Object.GetInBranch<StorageUnitLight>(withInactive: true)!.Object.GetInBranch<Lamp>(withInactive: true)!;
        var (changes, wasOn) = (0, false);
        for (var step = 0; step < 600; step++, wasOn = lamp.Enabled)
        {
            StepWorld();
            changes += lamp.Enabled == wasOn ? 0 : 1;
        }
        Assert.Equal((3, true), (changes, lamp.Enabled));
    }

    void SwipeScreen(float distance)
    {
        var position = World.Ui.ScreenSizeInPixels / 2;
        foreach (var (kind, offsetX) in (ReadOnlySpan<(InputKind, float)>)[(InputKind.PointerDown, 0),
            (InputKind.PointerMove, distance), (InputKind.PointerUp, distance)])
        {
            World.Input.AddEvent(new InputEvent(kind, position + new Vector2(offsetX, 0)));
            StepWorld(2);
        }
    }
}
