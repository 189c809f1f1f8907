namespace Vantor.Events;

public record OnRegisteredLeague(string division, SeasonModifierData? seasonModifier) : GameEvent;

public record OnUpdateLeague : GameEvent;

public record OnLeagueCollectReward(
    string division, int position, PlayerLeagueAllocation allocation, int score, List<SlotLeagueData> slots) : GameEvent;

/// <summary>Sent when the player leaves the net worth ranking. The flags say what the player did on that page.</summary>
public record OnRankingFinished(
    bool clickedChangeName, bool clickedVisitGallery, GallerySessionData? gallerySessionData = null) : GameEvent;

public record TriggerClickLeagueButton : GameEvent;

/// <summary>Sent when the player has collected the mystery box of a net worth level.</summary>
public record OnNetworthBoxCollected(int networthLevel) : GameEvent;

/// <summary>Opens the report on the sources of another player's net worth.</summary>
public record TriggerOtherPlayerReport(PlayerRankingData playerRankingData) : GameEvent;
