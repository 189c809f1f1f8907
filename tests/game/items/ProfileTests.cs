namespace Tests.Game.Items;

public sealed class ProfileTests : UiTest
{
    readonly PlayerInfoData info;
    readonly PopupCustomizePlayer popup;
    readonly List<TriggerWebRequest> sentRequests = [];

    public ProfileTests()
    {
        info = GameData.Get<RuntimePlayerInfoScriptable>().Data;
        info.username = "Ann";
        info.avatarIndex = 0;
        new SceneObject("pages").Add<PagesController>();
        popup = PopupCustomizePlayer.Build(Screen);
        popup.page.SetPageEnableStatus(true);
        EventManager.Instance.AddListener<TriggerWebRequest>(sentRequests.Add);
        StepWorld(30);
    }

    /// <summary>Types a name into the text field, and leaves the field.</summary>
    void EnterName(string name)
    {
        Tap("name");
        popup.namePlayer.SetTextName("");
        foreach (var letter in name)
            World.Input.AddEvent(new InputEvent(InputKind.Text, default, Character: letter));
        StepWorld(2);

        // the Escape key ends the input, and keeps the text
        World.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: Key.Escape));
        World.Input.AddEvent(new InputEvent(InputKind.KeyUp, default, Key: Key.Escape));
        StepWorld(2);
    }

    /// <summary>Answers a request as the server does: it accepts the new data and sends the same data back.</summary>
    void AnswerRequest(int requestIndex)
    {
        var request = sentRequests[requestIndex];
        request.asyncReturn!(new(responseText: request.jsonBody, isSuccess: true, responseCode: 200, responseInfoMessage: ""));
    }

    [Theory]
    [InlineData("Bob", 1, false)]
    [InlineData("Ann", 0, false)] // the player already has this name
    [InlineData("you idiot", 0, true)] // contains an insult
    [InlineData("<b>Bob</b>", 0, true)] // contains formatting
    [InlineData("   ", 0, false)]
    public void Only_a_valid_new_player_name_is_sent_to_the_server(string name, int expectedRequests, bool isInvalid)
    {
        EnterName(name);
        Assert.Equal(expectedRequests, sentRequests.Count);
        Assert.Equal(isInvalid, popup.namePlayer.invalidText.IsActiveSelf);
    }

    [Fact]
    public void Profile_with_an_invalid_name_closes_with_Escape_but_not_with_Done()
    {
        // the profile sends this event to close itself
        var closeCount = 0;
        EventManager.Instance.AddListener<TriggerClosePopup>(_ => closeCount++);

        // the button "Done" must not close the profile, because the name contains an insult
        EnterName("you idiot");
        Tap("done");
        Assert.Equal(0, closeCount);

        // the Escape key must close it, even with this name
        World.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: Key.Escape));
        StepWorld(30);
        Assert.Equal(1, closeCount);
    }

    /// <param name="closesBeforeAnswer">True if the player closes the profile before the server has answered the request with the name.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Avatar_chosen_while_the_name_is_being_saved_is_sent_afterwards(bool closesBeforeAnswer)
    {
        // the new name is sent at once
        EnterName("Bob");

        // the player goes back from the first avatar, which leads to the last one
        const int lastAvatar = 7;
        popup.EditCharacterIndex(next: false);
        if (closesBeforeAnswer)
            popup.ClosePopup();
        StepWorld(2);

        // the request with the avatar must wait until the server has answered the one with the name
        Assert.Single(sentRequests);
        AnswerRequest(requestIndex: 0);
        StepWorld(3);
        if (!closesBeforeAnswer)
            popup.ClosePopup();

        // the profile is closed, and the name is saved, so the avatar must have been sent
        Assert.Equal(2, sentRequests.Count);
        AnswerRequest(requestIndex: 1);
        StepWorld(3);
        Assert.Equal("Bob", info.username);
        Assert.Equal(lastAvatar, info.avatarIndex);
    }
}
