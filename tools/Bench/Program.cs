Console.WriteLine("Lexora");
