namespace Vantor.Server;

/// <summary>Adds the data of one feature to sample players, who start in the middle or near the end of the game. The implementations are found by
/// reflection.</summary>
public interface ISampleSeeder
{
    void SeedPlayer(Player player, SampleProgress progress, Settings settings, DateTime now);
}
