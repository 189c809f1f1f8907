using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

public sealed class AuctionDoorTests : WorldTest
{
    static GameplayUnitModel CurrentUnit => GameData.Gameplay.GetCurrentUnit();

    public AuctionDoorTests() => FeatureLoader.AddAllFeatures(World);

    /// <summary>Starts an auction in a garage, and waits until the door of the first unit begins to open.</summary>
    AuctionCameraAnimation StartOpeningDoor()
    {
        StandaloneAuction.StartAuction(World, AuctionPlaces.Garage.Id);
        RunUntil(() => World.Scenes.Find<AuctionCameraAnimation>() is { Object.IsActiveInHierarchy: true });
        return World.Scenes.Find<AuctionCameraAnimation>()!;
    }

    /// <param name="steps">The number of steps after which the player skips the opening. A second has 60.</param>
    [Theory]
    [InlineData(1)]
    [InlineData(30)]
    [InlineData(100)]
    public void Skipping_the_opening_leaves_the_door_open_and_plays_its_sound_once(int steps)
    {
        var doorSoundCount = 0;
        EventManager.Instance.AddListener<TriggerAudio>(sound =>
        {
            if (sound.data.audioClip == AuctionPlaces.Garage.DoorSound)
                doorSoundCount++;
        });

        var opening = StartOpeningDoor();
        StepWorld(steps);
        opening.Skip();
        StepWorld(150);

        // the door must be open, and its sound must have played once
        var door = CurrentUnit.unitView!.Object.GetInBranch<AuctionDoor>(withInactive: true)!;
        Assert.True(door.doorTransition.hasEntered);
        Assert.Equal(1, doorSoundCount);
    }

    [Fact]
    public void Swipes_never_move_the_door_camera_or_make_the_unit_jump()
    {
        var startedRoundCount = 0;
        EventManager.Instance.AddListener<OnGuessThePriceRoundStarted>(_ => startedRoundCount++);
        StartAuctionWithTwoDoors();

        for (var round = 1; round <= 3; round++)
        {
            // swipes in front of the door, where the camera must stand still
            RunUntil(() => CurrentUnit.unitIndex == round - 1 && World.Cameras.ActiveCamera!.Object == CurrentUnit.unitView?.doorCamera);
            var unitView = CurrentUnit.unitView!;
            var cameraPosition = unitView.doorCamera.Position;
            SwipeScreen(300);
            Assert.Equal(cameraPosition, unitView.doorCamera.Position);

            // swipes inside the unit, whose middle must stay at the same position on the screen
            RunUntil(() => startedRoundCount == round);
            StepWorld(60);
            var middleBefore = World.Cameras.WorldToScreen(unitView.focalPoint.Position);
            SwipeScreen(20);
            var middleAfterwards = World.Cameras.WorldToScreen(unitView.focalPoint.Position);
            Assert.InRange(Vector3.Distance(middleBefore, middleAfterwards), 0, 1);

            // the camera then moves to the next unit
            GuessCorrectPrice();
        }
    }

    /// <summary>Starts an auction on a stage. The second unit is behind another door, so the camera leaves the first door and comes back to it.</summary>
    void StartAuctionWithTwoDoors()
    {
        StandaloneAuction.StartAuction(World, AuctionPlaces.Stage.Id);
        var gameplay = GameData.Gameplay;
        RunUntil(() => gameplay.finishedPositioningItems);

        const int otherDoorIndex = 4;
        var otherDoor = World.Scenes.Find<AuctionGenerator>()!.auctionSpaces[otherDoorIndex];
        gameplay.auctionUnitModels[1].SetAuctionSpace(otherDoorIndex, otherDoor);
    }

    static void GuessCorrectPrice()
    {
        var quiz = GameData.Get<RuntimeGuessThePriceScriptable>().Data;
        quiz.gameplayView!.ChoosePrice(quiz.GetCorrectAlternativeIndex());
    }

    [Fact]
    public void Unit_becomes_darker_after_a_wrong_guess()
    {
        var hasRoundStarted = false;
        EventManager.Instance.AddListener<OnGuessThePriceRoundStarted>(_ => hasRoundStarted = true);
        StartAuctionWithTwoDoors();

        // waits until the light of the unit is on
        RunUntil(() => hasRoundStarted);
        StepWorld(120);
        var skyStrengthBefore = World.RenderScene.Lighting.SkyStrength;

        var quiz = GameData.Get<RuntimeGuessThePriceScriptable>().Data;
        quiz.gameplayView!.ChoosePrice(quiz.GetWrongAlternativeIndexes()[0]);
        StepWorld(30);
        Assert.True(World.RenderScene.Lighting.SkyStrength < skyStrengthBefore / 2);
    }

    /// <summary>Swipes from the middle of the screen to the right, by a distance in pixels.</summary>
    void SwipeScreen(float distance)
    {
        var start = World.Ui.ScreenSizeInPixels / 2;
        var end = start + new Vector2(distance, 0);
        AddTouch(InputKind.PointerDown, start);
        AddTouch(InputKind.PointerMove, end);
        AddTouch(InputKind.PointerUp, end);

        void AddTouch(InputKind kind, Vector2 position)
        {
            World.Input.AddEvent(new InputEvent(kind, position));
            StepWorld(2);
        }
    }

    [Fact]
    public void The_light_of_a_unit_is_switched_on_once_and_stays_on()
    {
        StartOpeningDoor();
        var unitLight = CurrentUnit.unitView!.Object.GetInBranch<StorageUnitLight>(withInactive: true)!;
        var lamp = unitLight.Object.GetInBranch<Lamp>(withInactive: true)!;

        // counts how often the lamp is switched on or off within ten seconds
        var changeCount = 0;
        var wasOn = false;
        for (var step = 0; step < 600; step++)
        {
            StepWorld();
            if (lamp.Enabled != wasOn)
                changeCount++;
            wasOn = lamp.Enabled;
        }

        // several flashes in a second can cause a seizure in photosensitive players
        Assert.Equal(1, changeCount);
        Assert.True(lamp.Enabled);
    }

    [Fact]
    public void The_place_gets_its_own_light_back_after_a_power_up_was_used_in_a_unit()
    {
        var hasRoundStarted = false;
        EventManager.Instance.AddListener<OnGuessThePriceRoundStarted>(_ => hasRoundStarted = true);
        StartAuctionWithTwoDoors();

        // waits until the light of the unit is on
        RunUntil(() => hasRoundStarted);
        StepWorld(120);
        Assert.NotSame(AuctionPlaces.Stage.Lighting, World.RenderScene.Lighting);

        // the colours fade to grey while a power-up is used
        EventManager.Instance.DispatchEvent(new OnPowerUpStarted());
        StepWorld(60);
        EventManager.Instance.DispatchEvent(new OnPowerUpFinished());
        StepWorld(60);

        // waits until the camera has left the unit
        GuessCorrectPrice();
        RunUntil(() => World.Cameras.ActiveCamera!.Object == CurrentUnit.unitView!.doorCamera);
        Assert.Same(AuctionPlaces.Stage.Lighting, World.RenderScene.Lighting);
    }
}
