namespace Tests.Game.Map;

public sealed class MapPinTests : WorldTest
{
    readonly List<TriggerFocusMapPin> focusEvents = [];

    public MapPinTests() => EventManager.Instance.AddListener<TriggerFocusMapPin>(focusEvents.Add);

    void AddMap(params (string Id, PinGameplayState State, int TrailNumber)[] pinStates)
    {
        // runs a step first, because code awaited in the test itself would never continue otherwise
        StepWorld();
        var map = new SceneObject("map")
            .Add<LazyMap>(static map => map.triggerMapCamera = map.triggerMapCameraTransition = map.Object.Add<DoTriggerCameraWithPage>());
        RequirementData never = new() { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" };
        map.CreatePins = () => Array.ConvertAll(pinStates, pin => new SceneObject(pin.Id).Add<BaseGameplayPin>(mapPin =>
        {
            mapPin.gameplayPinData = new()
            {
                id = pin.Id,
                enableOnMap = true,
                progressionPinNumber = pin.TrailNumber,
                showWhen = pin.State == PinGameplayState.DISABLED ? [never] : [],
                auctionsData = [new() { auction = new() { playableWhen = pin.State == PinGameplayState.BLOCKED ? [never] : [] } }],
            };
            mapPin.gameplayPinSaveData = new() { pinId = pin.Id, pinState = pin.State };
        }));
        GameData.MapPins.SetMapController(map);
    }

    [Fact]
    public void GoToPin_opens_a_matching_pin_or_else_the_map()
    {
        AddMap(("hidden", PinGameplayState.DISABLED, 0), ("closed", PinGameplayState.BLOCKED, 0), ("open", PinGameplayState.ENABLED, 0));
        HelperCore.GoToAnyPlayablePin();
        HelperCore.GoToPin(static pin => pin.gameplayPinData.id == "closed");
        HelperCore.GoToPin(static pin => pin.gameplayPinData.id == "hidden");
        Assert.Equal([("open", true), ("closed", true), (null, false)], focusEvents.Select(static command => (command.pinId, command.enterPin)));
        var notFoundCount = 0;
        HelperCore.GoToPin(static _ => false, () => notFoundCount++);
        Assert.Equal(1, notFoundCount);
        Assert.Equal(3, focusEvents.Count);
    }

    [Fact]
    public void GoToLastProgressionPin_selects_the_last_unlocked_or_first_locked_pin()
    {
        HelperCore.GoToLastProgressionPin();
        Assert.Null(focusEvents[0].pinId);
        AddMap(("3", PinGameplayState.BLOCKED, 3), ("2", PinGameplayState.BLOCKED, 2), ("beside", PinGameplayState.ENABLED, 0));
        HelperCore.GoToLastProgressionPin();
        Assert.Equal("2", focusEvents[1].pinId);
        GameData.MapPins.gameplayPins[0].gameplayPinSaveData.pinState = PinGameplayState.ENABLED;
        HelperCore.GoToLastProgressionPin(enterPin: true);
        Assert.Equal("3", focusEvents[2].pinId);
        Assert.True(focusEvents[2].enterPin);
    }

    /// <summary>A map that creates its pins only when the game asks for them.</summary>
    sealed class LazyMap : MapController
    {
        public Func<BaseGameplayPin[]>? CreatePins;

        public override void InitializePins()
        {
            GameData.MapPins.gameplayPins.AddRange(CreatePins?.Invoke() ?? []);
            CreatePins = null;
        }
    }
}
