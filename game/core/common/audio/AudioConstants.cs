namespace Vantor.Audio;

public static class AudioConstants
{
    public const float BASE_PITCH = 1;
}
