namespace Vantor;

public static class KioskTextExtensions
{
    extension(Texts)
    {
        public static string Kiosk => "KioskLocalization";
    }
}
