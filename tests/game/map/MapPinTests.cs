namespace Tests.Game.Map;

public sealed class MapPinTests : WorldTest
{
    /// <summary>The requests to open the map that the tested methods have sent.</summary>
    readonly List<TriggerFocusMapPin> focusEvents = [];

    public MapPinTests() => EventManager.Instance.AddListener<TriggerFocusMapPin>(focusEvents.Add);

    /// <summary>Creates a map with these pins. A pin that is DISABLED or BLOCKED has a requirement that the player never meets.</summary>
    void AddMap(params (string Id, PinGameplayState State, int TrailNumber)[] pinStates)
    {
        // runs a step first, because code awaited in the test itself would never continue otherwise
        StepWorld();
        var map = new SceneObject("map").Add<LazyMap>(static map =>
        {
            map.triggerMapCamera = map.Object.Add<DoTriggerCameraWithPage>();
            map.triggerMapCameraTransition = map.triggerMapCamera;
        });
        map.CreatePins = () => Array.ConvertAll(pinStates, static pin => CreatePin(pin.Id, pin.State, pin.TrailNumber));
        GameData.MapPins.SetMapController(map);
    }

    static BaseGameplayPin CreatePin(string id, PinGameplayState state, int trailNumber)
    {
        var unmetRequirement = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" };
        var auction = new SettingsAuctionData { playableWhen = state == PinGameplayState.BLOCKED ? [unmetRequirement] : [] };
        return new SceneObject(id).Add<BaseGameplayPin>(pin =>
        {
            pin.gameplayPinData = new()
            {
                id = id,
                enableOnMap = true,
                progressionPinNumber = trailNumber,
                showWhen = state == PinGameplayState.DISABLED ? [unmetRequirement] : [],
                auctionsData = [new() { auction = auction }],
            };
            pin.gameplayPinSaveData = new() { pinId = id, pinState = state };
        });
    }

    [Fact]
    public void GoToPin_opens_a_matching_pin_or_else_the_map()
    {
        AddMap(("hidden", PinGameplayState.DISABLED, TrailNumber: 0), ("closed", PinGameplayState.BLOCKED, TrailNumber: 0),
            ("open", PinGameplayState.ENABLED, TrailNumber: 0));
        HelperCore.GoToAnyPlayablePin();
        HelperCore.GoToPin(static pin => pin.gameplayPinData.id == "closed");
        HelperCore.GoToPin(static pin => pin.gameplayPinData.id == "hidden");

        // the first two requests must open a pin, and the third one only the map, because its pin is hidden
        Assert.Equal(["open", "closed", null], focusEvents.Select(static request => request.pinId));
        Assert.Equal([true, true, false], focusEvents.Select(static request => request.enterPin));

        // with a callback, the map must stay closed if no pin is found
        var notFoundCount = 0;
        HelperCore.GoToPin(static _ => false, () => notFoundCount++);
        Assert.Equal(1, notFoundCount);
        Assert.Equal(3, focusEvents.Count);
    }

    [Fact]
    public void GoToLastProgressionPin_selects_the_last_unlocked_or_first_locked_pin()
    {
        // there are no pins yet, so only the map must open
        HelperCore.GoToLastProgressionPin();
        Assert.Null(focusEvents[0].pinId);

        // both pins of the main road are locked, so the first of them must be selected; the pin "beside" doesn't belong to the road
        AddMap(("3", PinGameplayState.BLOCKED, TrailNumber: 3), ("2", PinGameplayState.BLOCKED, TrailNumber: 2),
            ("beside", PinGameplayState.ENABLED, TrailNumber: 0));
        HelperCore.GoToLastProgressionPin();
        Assert.Equal("2", focusEvents[1].pinId);

        // an unlocked pin of the road must be preferred to the locked one
        var thirdPin = GameData.MapPins.gameplayPins[0];
        thirdPin.gameplayPinSaveData.pinState = PinGameplayState.ENABLED;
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
