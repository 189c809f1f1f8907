namespace Vantor.Server;

/// <summary>Adds the objects of one feature to the city that a player visits. Implementations are found by reflection.</summary>
public interface ICityVisitBuilder
{
    /// <summary>Adds the objects to the city of a made-up player, whose buildings are already there.</summary>
    void AddTo(VisitCityData visit, BotPlayer person, Settings settings, DateTime now);

    /// <summary>Adds the objects to the city of a real player, from the last saved state.</summary>
    void AddTo(VisitCityData visit, Player other);
}
