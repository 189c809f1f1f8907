using Tests.Game.City;

namespace Tests.Game.Goals;

/// <summary>Tests mystery boxes in the city when other popups open at the same time.</summary>
public sealed class RewardsJourneyTests : CityGameTest
{
    static MysteryBoxData CreateBox(string id) => new()
    {
        mysteryboxConfigId = id,
        rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 200 },
            new() { rewardType = EnumType.ITEM, rewardSubType = "jade_frog", value = 1 }],
    };

    /// <summary>Returns a list that says from now on when a mystery box shows its items, and when all boxes are closed.</summary>
    static List<string> RecordBoxEvents()
    {
        var boxEvents = new List<string>();
        EventManager.Instance.AddListener<TriggerItemsPresentation>(_ => boxEvents.Add("items of a box shown"));
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => boxEvents.Add("all boxes closed"));
        return boxEvents;
    }

    [Fact]
    public void Mystery_boxes_of_a_response_open_before_the_level_up_popup()
    {
        StartInCity();
        var boxEvents = RecordBoxEvents();

        // a response of the server brings new balances, a new level and two mystery boxes
        const int newLevel = 2;
        var newCoins = Player.playerWallet.Coins + 700;
        var newGems = Player.playerWallet.Gems + 5;
        Send(new OnDeserializeGameResponse(new GameResponseBase
        {
            playerWallet = new() { Coins = newCoins, Gems = newGems },
            playerStatus = new() { level = newLevel },
            mysteryboxData = [CreateBox("bronze_box"), CreateBox("silver_box")],
        }));

        // the back key must close both boxes before the popup about the new level opens
        for (var press = 0; press < 20 && !Pages.IsTopPopup(LevelUpController.IN_LEVEL_UP_PAGE); press++)
            GoBack();
        Assert.Equal(LevelUpController.IN_LEVEL_UP_PAGE, Pages.GetCurrentPopup());
        Assert.Equal(["items of a box shown", "items of a box shown", "all boxes closed"], boxEvents);

        // the game must have taken over the balances and the level
        Assert.Equal(newCoins, Player.playerWallet.Coins);
        Assert.Equal(newGems, Player.playerWallet.Gems);
        Assert.Equal(newLevel, Player.playerStatus.level);
    }

    [Fact]
    public void Closing_a_mystery_box_does_not_close_a_popup_opened_meanwhile()
    {
        StartInCity();

        // gives the player a mystery box, and waits until the game opens it
        Action? onBoxClosed = null;
        EventManager.Instance.AddListener<TriggerRewardBox>(box => onBoxClosed = box.onCloseCallback);
        Player.mysteryboxData.Add(CreateBox("bronze_box"));
        RunUntil(() => onBoxClosed is not null);

        // while the box is open, closes all popups and opens the settings
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerOpenPopup(PopupSettings.PageName));

        // the settings must stay open when the player closes the box
        onBoxClosed!();
        RunSeconds(0.5f);
        Assert.Equal(PopupSettings.PageName, Pages.GetCurrentPopup());
    }
}
