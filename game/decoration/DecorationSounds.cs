namespace Vantor;

static class DecorationSounds
{
    /// <param name="pitch">Higher for each step of a row.</param>
    public static void Play(string name, float pitch = 1) { }
}
