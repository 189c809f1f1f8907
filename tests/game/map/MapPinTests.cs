namespace Tests.Game.Map;

public sealed class MapPinTests : WorldTest
{
    /// <summary>The requests to open the map that the tested methods have sent.</summary>
    readonly List<TriggerFocusMapPin> mapRequests = [];

    public MapPinTests() => EventManager.Instance.AddListener<TriggerFocusMapPin>(mapRequests.Add);

    /// <summary>Creates a map, which creates these pins when the game asks for them.</summary>
    /// <param name="pins">The place of a pin on the main road begins with 1. It is 0 for pins beside the road.</param>
    void AddMap(params (string Id, PinGameplayState State, int PlaceOnRoad)[] pins)
    {
        // awaited code only continues after the world's first step
        StepWorld();

        var map = new SceneObject("map").Add<LazyMap>(AddCameraTriggers);
        map.CreatePins = () => Array.ConvertAll(pins, static pin => CreatePin(pin.Id, pin.State, pin.PlaceOnRoad));
        GameData.MapPins.SetMapController(map);
    }

    /// <summary>Adds what the map needs to move the camera to itself when it opens.</summary>
    static void AddCameraTriggers(MapController map)
    {
        var cameraTrigger = map.Object.Add<DoTriggerCameraWithPage>();
        map.triggerMapCamera = cameraTrigger;
        map.triggerMapCameraTransition = cameraTrigger;
    }

    static BaseGameplayPin CreatePin(string id, PinGameplayState state, int placeOnRoad)
    {
        // the player never reaches level 99, so a DISABLED pin stays hidden, and the auction of a BLOCKED pin stays closed
        var level99 = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" };
        var isHidden = state == PinGameplayState.DISABLED;
        var isClosed = state == PinGameplayState.BLOCKED;
        var auction = new SettingsAuctionData { playableWhen = isClosed ? [level99] : [] };
        return new SceneObject(id).Add<BaseGameplayPin>(pin =>
        {
            pin.gameplayPinData = new()
            {
                id = id,
                enableOnMap = true,
                progressionPinNumber = placeOnRoad,
                showWhen = isHidden ? [level99] : [],
                auctionsData = [new() { auction = auction }],
            };
            pin.gameplayPinSaveData = new() { pinId = id, pinState = state };
        });
    }

    [Fact]
    public void GoToPin_opens_a_matching_pin_or_else_the_map()
    {
        AddMap(
            ("hidden", PinGameplayState.DISABLED, PlaceOnRoad: 0),
            ("closed", PinGameplayState.BLOCKED, PlaceOnRoad: 0),
            ("open", PinGameplayState.ENABLED, PlaceOnRoad: 0));

        // looks for a pin with an open auction, then for the closed pin, and then for the hidden one
        HelperCore.GoToAnyPlayablePin();
        HelperCore.GoToPin(static pin => pin.gameplayPinData.id == "closed");
        HelperCore.GoToPin(static pin => pin.gameplayPinData.id == "hidden");

        // the first two must have been opened; the hidden pin can't be found, so only the map must have been opened
        Assert.Equal(["open", "closed", null], mapRequests.Select(static request => request.pinId));
        Assert.Equal([true, true, false], mapRequests.Select(static request => request.enterPin));

        // if there is a callback for this case, it must be called instead of opening the map
        var notFoundCount = 0;
        HelperCore.GoToPin(static _ => false, () => notFoundCount++);
        Assert.Equal(1, notFoundCount);
        Assert.Equal(3, mapRequests.Count);
    }

    [Fact]
    public void GoToLastProgressionPin_selects_the_last_unlocked_or_first_locked_pin()
    {
        // there are no pins yet, so only the map must open
        HelperCore.GoToLastProgressionPin();
        Assert.Null(mapRequests[0].pinId);

        // the two pins on the main road are locked, so the first of them must be selected
        AddMap(
            ("third", PinGameplayState.BLOCKED, PlaceOnRoad: 3),
            ("second", PinGameplayState.BLOCKED, PlaceOnRoad: 2),
            ("beside the road", PinGameplayState.ENABLED, PlaceOnRoad: 0));
        HelperCore.GoToLastProgressionPin();
        Assert.Equal("second", mapRequests[1].pinId);

        // unlocks the third pin, which must now be selected
        var thirdPin = GameData.MapPins.gameplayPins.Find(static pin => pin.gameplayPinData.id == "third")!;
        thirdPin.gameplayPinSaveData.pinState = PinGameplayState.ENABLED;
        HelperCore.GoToLastProgressionPin(enterPin: true);
        Assert.Equal("third", mapRequests[2].pinId);
        Assert.True(mapRequests[2].enterPin);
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
