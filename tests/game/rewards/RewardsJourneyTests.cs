using Tests.Game.City;

namespace Tests.Game.Goals;

/// <summary>Tests mystery boxes in the city when other popups open at the same time.</summary>
public sealed class RewardsJourneyTests : CityGameTest
{
    readonly List<string> receivedEvents = [];

    static MysteryBoxData CreateBox(string id) => new()
    {
        mysteryboxConfigId = id,
        rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 200 },
            new() { rewardType = EnumType.ITEM, rewardSubType = "jade_frog", value = 1 }],
    };

    [Fact]
    public void Mystery_boxes_of_a_response_open_before_the_level_up_popup()
    {
        StartInCity();
        EventManager.Instance.AddListener<TriggerItemsPresentation>(_ => receivedEvents.Add("items of a box shown"));
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => receivedEvents.Add("all boxes closed"));

        // a response with new balances, a new level and two mystery boxes
        var newCoins = Player.playerWallet.Coins + 700;
        var newGems = Player.playerWallet.Gems + 5;
        var response = new GameResponseBase
        {
            playerWallet = new() { Coins = newCoins, Gems = newGems },
            playerStatus = new() { level = 2 },
            mysteryboxData = [CreateBox("bronze_box"), CreateBox("silver_box")],
        };
        EventManager.Instance.DispatchEvent(new OnDeserializeGameResponse(response, gameUpdateSettings: new()));

        // presses the back key until only the popup about the new level is open
        for (var press = 0; press < 20 && !Pages.IsTopPopup(LevelUpController.IN_LEVEL_UP_PAGE); press++)
            GoBack();

        // both boxes must have been opened and closed before, and the balances and the level must be those of the response
        Assert.Equal(["items of a box shown", "items of a box shown", "all boxes closed"], receivedEvents);
        Assert.Equal(newCoins, Player.playerWallet.Coins);
        Assert.Equal(newGems, Player.playerWallet.Gems);
        Assert.Equal(2, Player.playerStatus.level);
        Assert.Equal(LevelUpController.IN_LEVEL_UP_PAGE, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Closing_a_mystery_box_does_not_close_a_popup_opened_meanwhile()
    {
        StartInCity();

        // gives the player a mystery box, and waits until the game opens it
        Action? closeBox = null;
        EventManager.Instance.AddListener<TriggerRewardBox>(box => closeBox = box.onCloseCallback);
        Player.mysteryboxData.Add(CreateBox("bronze_box"));
        RunUntil(() => closeBox is not null);

        // closes all popups while the mystery box is open, as a building does at the end of its upgrade
        Send(new TriggerClosePopup(closeAllPopups: true));

        // opens the settings, and then closes the box
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        closeBox!();
        RunSeconds(0.5f);
        Assert.Equal(PopupSettings.PageName, Pages.GetCurrentPopup());
    }
}
