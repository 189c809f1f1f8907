namespace Vantor.Server;

/// <summary>What a feature gives to the prepared players, with whom the later game is tried. Every class of this kind is found by itself.</summary>
public interface IPreparation
{
    void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now);
}
