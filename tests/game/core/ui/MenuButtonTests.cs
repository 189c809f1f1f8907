namespace Tests.Game.Core.Ui;

/// <summary>Tests buttons that open menus, or lead to places in the city.</summary>
public sealed class MenuButtonTests : UiTest
{
    [Fact]
    public void Feature_button_shows_its_required_level_and_works_from_that_level()
    {
        var unlocked = new List<string>();
        var opened = 0;
        EventManager.Instance.AddListener<OnUnlockFeature>(feature => unlocked.Add(feature.featureName));
        var status = GameData.PlayerStatus;
        status.level = 2;
        var feature = Screen.AddFeatureButton("league", "League", "league");
        feature.unlockedButtonAction.Add(() => opened++);
        feature.SetRequirements(new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" },
            setCanUnlock: true);
        feature.SetNoticeOn();

        // at level 2, the button only shows the required level for some seconds
        StepWorld(30);
        Tap("league");
        Assert.True(feature.feedbackLocked!.IsActiveSelf);
        Assert.Equal(0, opened);
        Assert.Contains("5", feature.feedbackLockedText!.text.Content);
        StepWorld(160);
        Assert.False(feature.feedbackLocked.IsActiveSelf);

        // at level 5, it must open the league, and lose the sign for something new
        status.level = 5;
        StepWorld(30);
        Tap("league");
        Assert.Equal(1, opened);
        Assert.False(feature.notice!.IsActiveSelf);
        Assert.Equal(["league"], unlocked);
    }

    /// <summary>
    /// Several popups are open at once. The Enter key must only press a button in the popup on top, which isn't always the one that opened last.
    /// </summary>
    [Theory]
    [InlineData("below", "above")]
    [InlineData("above", "below")]
    public void Held_Enter_key_presses_only_one_button_in_the_top_popup(params string[] popupNames)
    {
        var answered = new List<string>();
        foreach (var name in popupNames)
        {
            var window = Screen.AddChild(name);
            window.AddActionButton(ButtonStyle.Primary, "", CloseWindow, width: 200).PressOnEnterKey();

            void CloseWindow()
            {
                answered.Add(name);
                window.SetActive(false);
            }
        }

        // the last child of the screen is drawn on top
        World.Scenes.FindObject("above")!.SetAsLastSibling();
        StepWorld(2);
        HoldEnterKey();
        Assert.Equal(["above"], answered);

        // the other popup is on top now, so the key must be pressed again for it
        HoldEnterKey();
        Assert.Equal(["above", "below"], answered);

        void HoldEnterKey()
        {
            foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyRepeat, InputKind.KeyUp])
                World.Input.AddEvent(new InputEvent(kind, default, Key: Key.Enter));
            StepWorld(2);
        }
    }

    [Fact]
    public void First_icon_tab_is_selected_until_another_tab_is_tapped()
    {
        var chosen = new List<string>();
        var row = Screen.AddIconTabs(("home", () => chosen.Add("home")), ("store", () => chosen.Add("store")));
        row.Rect!.SizeDelta = new(160, 50);
        StepWorld(2);
        Assert.Equal("home", GetSelectedTab());

        Tap("store");
        Assert.Equal("store", GetSelectedTab());
        Assert.Equal(["store"], chosen);

        string GetSelectedTab()
        {
            var tabs = row.GetAllInBranch<TabButtonUI>();
            return Assert.Single(tabs, static tab => tab.selected.IsActiveSelf && !tab.notSelected.IsActiveSelf).Object.Name;
        }
    }

    [Fact]
    public void Side_menu_button_reversed_halfway_needs_half_the_animation_time()
    {
        var menu = Screen.AddSideButton<SelectableMenuButton>("book", "Catalogue");
        StepWorld(2);
        var narrow = menu.rectUnselected;
        var wide = menu.rectSelected;

        // the animation takes a second, so the button is halfway to its full width after 30 steps, three of which belong to the tap
        Tap("button");
        StepWorld(27);
        Assert.Equal((narrow + wide) / 2, menu.btRectTransform.Width, (wide - narrow) * 0.03f);

        // selects another part of the menu; half a second later, the button is narrow again
        menu.SetSelected("another", timeMenuTransition: 1);
        StepWorld(32);
        Assert.Equal(narrow, menu.btRectTransform.Width);
        Assert.False(menu.selectedTransition.hasEntered);
    }

    [Theory]
    [InlineData(true, true, true)]
    [InlineData(false, true, false)]
    [InlineData(true, false, false)]
    public void Sprite2DButton_ignores_taps_while_disabled_or_hidden(bool interactable, bool isShown, bool canBeTapped)
    {
        // the button can only be tapped while this transition shows its object
        var transition = Screen.Add<GroupTransition>();
        transition.SetState(isShown);
        var button = new SceneObject("pin").Add<Sprite2DButton>(sprite =>
        {
            sprite.interactable = interactable;
            sprite.referenceTransition = transition;
        });

        var taps = 0;
        button.onClick.Add(() => taps++);
        button.OnPointerClick();
        Assert.Equal(canBeTapped ? 1 : 0, taps);
    }

    [Fact]
    public void Sprite2DButton_responds_only_in_the_allowed_camera_states()
    {
        var taps = 0;
        var camera = GameData.Get<RuntimeCameraStateScriptable>().Data;
        var button = new SceneObject("pin").Add<Sprite2DButton>(static sprite => sprite.checkCityBuildingCameraState = true);
        button.onClick.Add(() => taps++);
        foreach (var state in Enum.GetValues<CameraState>().Where(static state => state != CameraState.NULL))
        {
            camera.SetCameraState(state);
            taps = 0;

            // works in all states but one
            button.useUnlock = false;
            button.lockInCameraState = CameraState.NULL;
            button.OnPointerClick();
            Assert.True(taps == 1, $"the button must work in {state}");
            button.lockInCameraState = state;
            button.OnPointerClick();
            Assert.True(taps == 1, $"the button must be locked in {state}");

            // works in a single state
            button.useUnlock = true;
            button.unlockInCameraState = state;
            button.OnPointerClick();
            Assert.True(taps == 2, $"the button must be unlocked in {state}");
            button.unlockInCameraState = CameraState.NULL;
            button.OnPointerClick();
            Assert.True(taps == 2, $"the button must not work in {state}");
        }
    }

    sealed class SelectableMenuButton : SideMainButtonAnimation
    {
        public override void OnClick() => SetSelected("menu", timeMenuTransition: 1);

        public override bool CheckIfSelected(string menuType) => menuType == "menu";
    }
}
