global using System.Collections;
global using System.Globalization;
global using System.Numerics;
global using System.Text;
global using Engine.Platform;
